#include "online/connection/TlsSocket.h"

#include <boost/asio/post.hpp>
#include <csignal>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/x509v3.h>

namespace asio = boost::asio;

TlsSocket::TlsSocket(Tcp::socket socket, SSL_CTX& context)
    : _socket(std::move(socket)), _tls(SSL_new(&context), SSL_free), _patience(_socket.get_executor())
{
    // OpenSSL writes without asking whether anybody is there. That is an error like others, and no end of the program.
    [[maybe_unused]] static const auto before = std::signal(SIGPIPE, SIG_IGN);
    if (!_tls)
        throw std::bad_alloc();
    SSL_set_mode(_tls.get(), SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
    Error closed;
    _socket.native_non_blocking(true, closed);
    if (!closed)
        SSL_set_fd(_tls.get(), _socket.native_handle());
}

void TlsSocket::Accept(Turn turn, Done done)
{
    _turn = std::move(turn);
    Attempt([this] { return SSL_accept(_tls.get()); }, std::move(done));
}

void TlsSocket::Greet(const std::string& host, Done done)
{
    X509_VERIFY_PARAM* wanted = SSL_get0_param(_tls.get());
    if (X509_VERIFY_PARAM_set1_ip_asc(wanted, host.c_str()) != 1) {
        X509_VERIFY_PARAM_set_hostflags(wanted, X509_CHECK_FLAG_NO_PARTIAL_WILDCARDS);
        if (X509_VERIFY_PARAM_set1_host(wanted, host.c_str(), 0) != 1)
            throw std::invalid_argument("This is no host: " + host);
        SSL_set_tlsext_host_name(_tls.get(), host.c_str());
    }
    Attempt([this] { return SSL_connect(_tls.get()); }, std::move(done));
}

void TlsSocket::Read(void* to, std::size_t most, Done done)
{
    Attempt([this, to, most] { return SSL_read(_tls.get(), to, static_cast<int>(most)); }, std::move(done));
}

void TlsSocket::Read(std::function<void(Error, std::string)> onBytes)
{
    const auto bytes = std::make_shared<std::string>();
    const auto read = [this, bytes] {
        char block[16 * 1024];
        const int count = SSL_read(_tls.get(), block, sizeof block);
        if (count > 0)
            bytes->assign(block, static_cast<std::size_t>(count));
        return count;
    };
    Attempt(read,
            [bytes, onBytes = std::move(onBytes)](Error error, std::size_t) { onBytes(error, std::move(*bytes)); });
}

void TlsSocket::WriteSome(std::string bytes, Done done)
{
    const auto kept = std::make_shared<const std::string>(std::move(bytes));
    Attempt([this, kept] { return SSL_write(_tls.get(), kept->data(), static_cast<int>(kept->size())); },
            std::move(done));
}

void TlsSocket::Write(std::string bytes, Done done)
{
    const std::size_t size = bytes.size();
    WriteSome(bytes, [this, bytes, size, done = std::move(done)](Error error, std::size_t count) mutable {
        if (error || count == size)
            done(error, size);
        else
            Write(bytes.substr(count), std::move(done));
    });
}

void TlsSocket::Attempt(std::function<int()> operation, Done done)
{
    const auto end = [&](Error error, int count) {
        asio::post(Executor(), [self = shared_from_this(), done = std::move(done), error, count] {
            done(error, error ? 0 : static_cast<std::size_t>(count));
        });
    };
    if (!_socket.is_open())
        return end(_whyClosed, 0); // its number may be another's by now
    ERR_clear_error();
    const int result = operation();
    const int problem = result > 0 ? SSL_ERROR_NONE : SSL_get_error(_tls.get(), result);
    if (problem == SSL_ERROR_NONE)
        return end({}, result);
    if (problem == SSL_ERROR_ZERO_RETURN)
        return end(asio::error::eof, 0);
    if (problem == SSL_ERROR_WANT_CLIENT_HELLO_CB)
        return _turn([self = shared_from_this(), operation = std::move(operation), done = std::move(done)] {
            self->Attempt(operation, done);
        });
    if (problem != SSL_ERROR_WANT_READ && problem != SSL_ERROR_WANT_WRITE)
        return end(asio::error::connection_reset, 0);
    _socket.async_wait(problem == SSL_ERROR_WANT_READ ? Tcp::socket::wait_read : Tcp::socket::wait_write,
                       [self = shared_from_this(), operation = std::move(operation), done = std::move(done)](Error) {
                           self->Attempt(operation, done); // which finds out what is wrong
                       });
}

void TlsSocket::CloseAfter(std::chrono::seconds patience)
{
    _patience.expires_after(patience);
    _patience.async_wait([weak = weak_from_this()](Error error) {
        const auto self = weak.lock();
        if (error || !self || self->_patience.expiry() > std::chrono::steady_clock::now())
            return;
        self->_whyClosed = asio::error::timed_out;
        self->Close();
    });
}

std::uint32_t TlsSocket::TimesRepeated()
{
    tcp_info info{};
    socklen_t size = sizeof info;
    const bool isKnown =
        _socket.is_open() && ::getsockopt(_socket.native_handle(), IPPROTO_TCP, TCP_INFO, &info, &size) == 0;
    return isKnown ? info.tcpi_total_retrans : 0;
}

void TlsSocket::Close()
{
    if (!_socket.is_open())
        return;
    if (SSL_is_init_finished(_tls.get()))
        SSL_shutdown(_tls.get()); // says that this is all
    ERR_clear_error();
    Error ignored;
    _socket.shutdown(Tcp::socket::shutdown_send, ignored);
    _socket.close(ignored);
    _patience.cancel();
}
