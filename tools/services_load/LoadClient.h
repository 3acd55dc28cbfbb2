#pragma once
#include "online/connection/WebSocketPipe.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/http.hpp>

// How long answers took, in milliseconds.
struct Times {
    std::vector<double> All;

    double Share(double part) // 0.99: the time within which that share came
    {
        std::ranges::sort(All);
        return All.empty() ? 0 : All[static_cast<std::size_t>(part * static_cast<double>(All.size() - 1))];
    }
};

// One player's device: a connection of its own, over which it asks one thing after the other.
class LoadClient : public std::enable_shared_from_this<LoadClient>
{
public:
    using Then = std::function<void(const std::string& answer)>;
    using Error = boost::beast::error_code;

    LoadClient(boost::asio::io_context& context, boost::asio::ssl::context& tls, unsigned short port, Times& times)
        : _context(context), _stream(context, tls), _timer(context), _port(port), _times(times)
    {
    }
    virtual ~LoadClient() = default;

    void After(double seconds, std::function<void()> then)
    {
        _timer.expires_after(std::chrono::microseconds(static_cast<long>(seconds * 1e6)));
        _timer.async_wait([self = shared_from_this(), then](Error) { then(); });
    }
    void Connect(std::function<void()> then)
    {
        const boost::asio::ip::tcp::endpoint place(boost::asio::ip::address_v4::loopback(), _port);
        boost::beast::get_lowest_layer(_stream).async_connect(place, [self = shared_from_this(), then](Error error) {
            if (self->Failed("connect", error))
                return;
            boost::beast::get_lowest_layer(self->_stream).socket().set_option(boost::asio::ip::tcp::no_delay(true));
            self->_stream.async_handshake(boost::asio::ssl::stream_base::client, [self, then](Error refused) {
                if (!self->Failed("handshake", refused))
                    then();
            });
        });
    }
    void Ask(const std::string& call, std::string body, Then then)
    {
        namespace http = boost::beast::http;
        _request = {http::verb::post, "/v1/" + call, 11};
        _request.set(http::field::host, "127.0.0.1");
        _request.set(http::field::authorization, "Bearer " + Token);
        _request.body() = std::move(body);
        _request.prepare_payload();
        const auto started = std::chrono::steady_clock::now();
        http::async_write(_stream, _request, [self = shared_from_this(), then, started](Error error, std::size_t) {
            if (self->Failed("write", error))
                return;
            self->_answer = {};
            http::async_read(
                self->_stream, self->_buffer, self->_answer, [self, then, started](Error unread, std::size_t) {
                    if (self->Failed("read", unread))
                        return;
                    const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - started;
                    self->_times.All.push_back(took.count());
                    if (self->_answer.result_int() != 200)
                        self->Failed(self->_answer.body(), boost::beast::http::error::bad_status);
                    else
                        then(self->_answer.body());
                });
        });
    }
    WebSocketPipe::TlsStream TakeStream() { return std::move(_stream); }

    std::string Token;
    static inline int Failures = 0;

protected:
    bool Failed(std::string_view what, Error error)
    {
        if (!error)
            return false;
        if (++Failures <= 5)
            std::fprintf(stderr, "%.*s: %s\n", static_cast<int>(what.size()), what.data(), error.message().c_str());
        return true;
    }

    boost::asio::io_context& _context;

private:
    WebSocketPipe::TlsStream _stream;
    boost::asio::steady_timer _timer;
    unsigned short _port;
    Times& _times;
    boost::beast::flat_buffer _buffer;
    boost::beast::http::request<boost::beast::http::string_body> _request;
    boost::beast::http::response<boost::beast::http::string_body> _answer;
};
