#pragma once
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <functional>
#include <memory>
#include <openssl/ssl.h>

// A TCP connection under TLS. Boost's own holds 70 KB for each, also for the thousands that say nothing; this one
// hardly more than OpenSSL needs. All that it is asked to do ends later, never inside the call, and keeps it alive till
// then.
class TlsSocket final : public std::enable_shared_from_this<TlsSocket>
{
public:
    using Tcp = boost::asio::ip::tcp;
    using Error = boost::system::error_code;
    using Done = std::function<void(Error, std::size_t bytes)>;

    TlsSocket(Tcp::socket socket, SSL_CTX& context);

    // As the server. When the other one has said hello, and the server's callback for it wants to be asked again, the
    // costly part waits for its turn.
    using Turn = std::function<void(std::function<void()> then)>;
    void Accept(Turn turn, Done done);
    void Greet(const std::string& host, Done done);             // as a client: the other end has to prove that name
    void Read(void* to, std::size_t most, Done done);           // as much as there is
    void Read(std::function<void(Error, std::string)> onBytes); // holds no memory while it waits
    void WriteSome(std::string bytes, Done done);               // as much as can leave now
    void Write(std::string bytes, Done done);

    // Whatever is under way then fails. Each call takes the place of the one before.
    void CloseAfter(std::chrono::seconds patience);
    void CloseNever() { _patience.cancel(); }
    std::uint32_t TimesRepeated(); // of what the network lost
    void Close();
    Tcp::socket::executor_type Executor() { return _socket.get_executor(); }

private:
    // Until OpenSSL neither has to read nor to write first.
    void Attempt(std::function<int()> operation, Done done);

    Tcp::socket _socket;
    std::unique_ptr<SSL, void (*)(SSL*)> _tls;
    boost::asio::steady_timer _patience;
    Turn _turn;
    Error _whyClosed = boost::asio::error::operation_aborted;
};
