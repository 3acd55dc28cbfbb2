#pragma once
#include "base/Json.h"
#include "online/connection/RelayFrame.h"
#include "online/services/ServiceRecords.h"

#include <arpa/inet.h>
#include <csignal>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

// Connects from any address of this machine, such as 127.0.0.66. Negative: the services refuse it.
inline int ConnectFrom(const std::string& address, unsigned short port)
{
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int least = 4096; // so that little can lie there unread
    ::setsockopt(socket, SOL_SOCKET, SO_RCVBUF, &least, sizeof least);
    const int late = 1; // a port is chosen with the other end in mind
    ::setsockopt(socket, IPPROTO_IP, IP_BIND_ADDRESS_NO_PORT, &late, sizeof late);
    sockaddr_in from{}, to{};
    from.sin_family = to.sin_family = AF_INET;
    ::inet_pton(AF_INET, address.c_str(), &from.sin_addr);
    to.sin_port = htons(port);
    to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (::bind(socket, reinterpret_cast<const sockaddr*>(&from), sizeof from) == 0 &&
        ::connect(socket, reinterpret_cast<const sockaddr*>(&to), sizeof to) == 0)
        return socket;
    ::close(socket);
    return -1;
}

inline SSL_CTX* RudeTls()
{
    static SSL_CTX* const context = [] {
        std::signal(SIGPIPE, SIG_IGN); // it goes on talking when it is cut off
        return SSL_CTX_new(TLS_client_method());
    }();
    return context;
}

// Says whatever it likes, and reads only when it wants to.
class RudeClient final
{
public:
    explicit RudeClient(unsigned short port, const std::string& address = "127.0.0.1")
        : _socket(ConnectFrom(address, port))
    {
        SSL_set_fd(_tls.get(), _socket);
        if (_socket < 0 || SSL_connect(_tls.get()) != 1) {
            ::close(_socket);
            throw std::runtime_error("The services refuse the connection.");
        }
    }
    ~RudeClient() { ::close(_socket); }
    RudeClient(const RudeClient&) = delete;

    std::string Token;

    void SignIn(int number)
    {
        std::string device = std::to_string(number);
        device.insert(0, 32 - device.size(), '0');
        Token = Ask<SignInAnswer>("signin", SignInRequest{device}).Token;
    }
    std::string OpenMatch() // gives its code
    {
        const std::string match = Ask<RelayAnswer>("relay/allocate", RelayRequest{2}).AllocationId;
        const std::string code = Ask<RelayAnswer>("relay/code", RelayRequest{0, match}).JoinCode;
        Enter(match);
        return code;
    }
    void Join(const std::string& code)
    {
        Enter(Ask<RelayAnswer>("relay/join", RelayRequest{0, "", code}).AllocationId);
    }
    void Enter(const std::string& allocation)
    {
        Say("GET /v1/relay/" + allocation + " HTTP/1.1\r\nHost: localhost\r\nAuthorization: Bearer " + Token +
            "\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
            "Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n");
        HearHead();
    }
    bool SayFrame(int kind, const std::string& bytes)
    {
        std::string head{static_cast<char>(0x80 | kind)};
        if (bytes.size() < 126) {
            head += static_cast<char>(0x80 | bytes.size());
        } else {
            head += static_cast<char>(0x80 | 126);
            head += static_cast<char>(bytes.size() >> 8);
            head += static_cast<char>(bytes.size() & 255);
        }
        return Say(head + std::string(4, '\0') + bytes); // the mask changes nothing
    }
    // Its kind, and what it says: little enough for a head of two bytes. None when the connection has ended.
    std::pair<int, std::string> HearFrame()
    {
        const std::string head = Hear(2);
        return head.size() == 2 ? std::pair(head[0] & 15, Hear(static_cast<std::size_t>(head[1]))) : std::pair(0, head);
    }
    // Throws when it is refused.
    template <class Answer, class Request>
    Answer Ask(const std::string& call, const Request& request)
    {
        const std::string body = WriteJson(request);
        Say("POST /v1/" + call + " HTTP/1.1\r\nHost: localhost\r\nAuthorization: Bearer " + Token +
            "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
        const std::string head = HearHead();
        const std::size_t length = head.find("Content-Length: ");
        const std::string text = Hear(length == std::string::npos ? 0 : std::stoul(head.substr(length + 16)));
        const auto answer = ReadJson<Answer>(text, 1024 * 1024);
        if (!answer || !head.starts_with("HTTP/1.1 200"))
            throw std::runtime_error("The services refuse a call.");
        return *answer;
    }

private:
    bool Say(const std::string& text) { return SSL_write(_tls.get(), text.data(), static_cast<int>(text.size())) > 0; }
    std::string Hear(std::size_t bytes)
    {
        std::string heard;
        char byte = 0;
        while (heard.size() < bytes && SSL_read(_tls.get(), &byte, 1) == 1)
            heard += byte;
        return heard;
    }
    std::string HearHead()
    {
        std::string heard;
        char byte = 0;
        while (!heard.ends_with("\r\n\r\n") && SSL_read(_tls.get(), &byte, 1) == 1)
            heard += byte;
        return heard;
    }

    const int _socket;
    const std::unique_ptr<SSL, void (*)(SSL*)> _tls{SSL_new(RudeTls()), SSL_free};
};
