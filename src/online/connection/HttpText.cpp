#include "online/connection/HttpText.h"

#include <boost/beast/http/parser.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/websocket/rfc6455.hpp>
#include <variant>

namespace
{
namespace http = boost::beast::http;
constexpr std::uint32_t MostHeadBytes = 8 * 1024;
constexpr std::string_view Bearer = "Bearer ";

std::string Text(boost::beast::string_view view)
{
    return {view.data(), view.size()};
}

void Describe(http::request<http::string_body>& call, HttpMessage& message)
{
    message.IsPost = call.method() == http::verb::post;
    message.Path = Text(call.target());
    message.Token = Text(call[http::field::authorization]);
    message.Token.erase(0, message.Token.starts_with(Bearer) ? Bearer.size() : message.Token.size());
    message.WantsWebSocket = boost::beast::websocket::is_upgrade(call);
}
void Describe(http::response<http::string_body>& answer, HttpMessage& message)
{
    message.Status = static_cast<int>(answer.result_int());
}
} // namespace

struct HttpReader::Parser {
    std::variant<http::request_parser<http::string_body>, http::response_parser<http::string_body>> Either;
};

HttpReader::HttpReader(Kind kind, std::size_t mostBodyBytes) : _kind(kind), _mostBodyBytes(mostBodyBytes) {}
HttpReader::~HttpReader() = default;

HttpReader::Found HttpReader::Take(std::string_view bytes)
{
    _received += bytes;
    if (_received.empty())
        return Found::Part;
    if (!_parser) {
        _parser = std::make_unique<Parser>();
        if (_kind == Kind::Answers)
            _parser->Either.emplace<1>();
        const auto limit = [this](auto& parser) { // once: what has come counts towards it
            parser.eager(true);
            parser.header_limit(MostHeadBytes);
            parser.body_limit(_mostBodyBytes);
        };
        std::visit(limit, _parser->Either);
        Message = {};
        Head.clear();
    }
    const auto take = [this](auto& parser) {
        boost::beast::error_code error;
        while (!_received.empty() && !parser.is_done() && !error) {
            const bool isHead = !parser.is_header_done();
            const std::size_t count = parser.put(boost::asio::buffer(_received), error);
            if (isHead)
                Head += _received.substr(0, count);
            _received.erase(0, count);
        }
        if (error && error != http::error::need_more)
            return Found::Nonsense;
        if (!parser.is_done())
            return _received.size() > MostHeadBytes ? Found::Nonsense : Found::Part; // a line without end is none
        Describe(parser.get(), Message);
        Message.KeepsAlive = parser.get().keep_alive();
        Message.Body = std::move(parser.get().body());
        return Found::Whole;
    };
    const Found found = std::visit(take, _parser->Either);
    if (found == Found::Whole) { // most connections are idle from now on
        _parser.reset();
        _received.shrink_to_fit();
    }
    return found;
}

std::string WriteHttpCall(const std::string& host, const std::string& path, const std::string& token,
                          const std::string& body)
{
    return "POST " + path + " HTTP/1.1\r\nHost: " + host +
           (token.empty() ? "" : "\r\nAuthorization: " + std::string(Bearer) + token) +
           "\r\nContent-Type: application/json\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

std::string WriteHttpAnswer(int status, const std::string& body, bool keepsAlive)
{
    return "HTTP/1.1 " + std::to_string(status) + " " + Text(http::obsolete_reason(static_cast<http::status>(status))) +
           "\r\nContent-Type: application/json\r\nConnection: " + (keepsAlive ? "keep-alive" : "close") +
           "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}
