#pragma once
#include "online/connection/HttpText.h"
#include "online/connection/TlsSocket.h"

#include <algorithm>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ssl/context.hpp>
#include <vector>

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
    using Error = TlsSocket::Error;

    LoadClient(boost::asio::io_context& context, boost::asio::ssl::context& tls, unsigned short port, Times& times)
        : _context(context), _tls(tls), _timer(context), _port(port), _times(times)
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
        const auto plain = std::make_shared<boost::asio::ip::tcp::socket>(_context);
        plain->async_connect(place, [self = shared_from_this(), plain, then](Error error) {
            if (self->Failed("connect", error))
                return;
            plain->set_option(boost::asio::ip::tcp::no_delay(true));
            self->Socket = std::make_shared<TlsSocket>(std::move(*plain), *self->_tls.native_handle());
            self->Socket->Greet("127.0.0.1", [self, then](Error refused, std::size_t) {
                if (!self->Failed("handshake", refused))
                    then();
            });
        });
    }
    void Ask(const std::string& call, const std::string& body, Then then)
    {
        _asked = std::chrono::steady_clock::now();
        Socket->Write(WriteHttpCall("127.0.0.1", "/v1/" + call, Token, body),
                      [self = shared_from_this(), then](Error error, std::size_t) {
                          if (!self->Failed("write", error))
                              self->Hear(then);
                      });
    }

    std::shared_ptr<TlsSocket> Socket;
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
    void Hear(const Then& then)
    {
        Socket->Read([self = shared_from_this(), then](Error error, const std::string& bytes) {
            if (self->Failed("read", error))
                return;
            if (self->_reader.Take(bytes) == HttpReader::Found::Part)
                return self->Hear(then);
            const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - self->_asked;
            self->_times.All.push_back(took.count());
            const HttpMessage answer = self->_reader.Message;
            if (answer.Status == 200)
                then(answer.Body);
            else
                self->Failed(answer.Body, boost::asio::error::access_denied);
        });
    }

    boost::asio::ssl::context& _tls;
    boost::asio::steady_timer _timer;
    unsigned short _port;
    Times& _times;
    std::chrono::steady_clock::time_point _asked;
    HttpReader _reader{HttpReader::Kind::Answers, 1024 * 1024};
};
