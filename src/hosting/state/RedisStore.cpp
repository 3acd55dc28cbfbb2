#include "hosting/state/RedisStore.h"

#include <chrono>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>

namespace
{
constexpr std::size_t MostAnswerBytes = 16 * 1024 * 1024;
constexpr const char* SecondsListed = "86400";
// Both see and change at once, whoever else writes.
constexpr const char* ReplaceScript = "if redis.call('GET', KEYS[1]) ~= ARGV[1] then return 0 end "
                                      "redis.call('SET', KEYS[1], ARGV[2], 'KEEPTTL') return 1";

std::string Milliseconds(double seconds)
{
    return std::to_string(static_cast<long long>(seconds * 1000));
}

// All services count from the same moment.
double Now()
{
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}
} // namespace

RedisStore::RedisStore(const std::string& address)
    : _host(address.substr(0, address.rfind(':'))), _port(address.substr(address.rfind(':') + 1))
{
    Ask({"PING"}); // who starts the services hears at once when it is not there
}

// ---------------------------------------------------------------- what is kept

std::optional<std::string> RedisStore::Get(const std::string& key)
{
    return Ask({"GET", key}).Text;
}
void RedisStore::Set(const std::string& key, const std::string& text, double seconds)
{
    Ask({"SET", key, text, "PX", Milliseconds(seconds)});
}
bool RedisStore::SetIfFree(const std::string& key, const std::string& text, double seconds)
{
    return Ask({"SET", key, text, "NX", "PX", Milliseconds(seconds)}).Text.has_value();
}
bool RedisStore::Replace(const std::string& key, const std::string& old, const std::string& text)
{
    return Ask({"EVAL", ReplaceScript, "1", key, old, text}).Text == "1";
}
void RedisStore::Renew(const std::string& key, double seconds)
{
    Ask({"PEXPIRE", key, Milliseconds(seconds)});
}
void RedisStore::Remove(const std::string& key)
{
    Ask({"DEL", key});
}

void RedisStore::Enlist(const std::string& list, const std::string& id)
{
    Ask({"ZADD", list, std::to_string(Now()), id});
    Ask({"EXPIRE", list, SecondsListed});
}
void RedisStore::Strike(const std::string& list, const std::string& id)
{
    Ask({"ZREM", list, id});
}
std::vector<std::string> RedisStore::Listed(const std::string& list, double withinSeconds)
{
    return Ask({"ZRANGEBYSCORE", list, std::to_string(Now() - withinSeconds), "+inf"}).List;
}

// ---------------------------------------------------------------- the server's own language

RedisStore::Answer RedisStore::Ask(std::initializer_list<std::string> words)
{
    std::string request = "*" + std::to_string(words.size()) + "\r\n";
    for (const std::string& word : words)
        request += "$" + std::to_string(word.size()) + "\r\n" + word + "\r\n";
    if (_socket < 0)
        Connect();
    try {
        Send(request);
        return Read();
    } catch (...) {
        Disconnect(); // half an answer would be taken for the next one
        throw;
    }
}

RedisStore::Answer RedisStore::Read(int depth)
{
    const std::string line = ReadLine();
    const std::string rest = line.substr(std::min<std::size_t>(1, line.size()));
    switch (line.empty() ? '\0' : line[0]) {
    case '+':
    case ':':
        return {rest, {}};
    case '$': {
        const long length = std::atol(rest.c_str());
        if (length < 0)
            return {};
        std::string text = ReadBytes(static_cast<std::size_t>(length) + 2);
        text.resize(text.size() - 2);
        return {std::move(text), {}};
    }
    case '*': {
        Answer answer;
        for (long count = std::atol(rest.c_str()); count > 0 && depth == 0; --count)
            answer.List.push_back(Read(depth + 1).Text.value_or(""));
        return answer;
    }
    default:
        throw std::runtime_error("Redis refuses a call: " + rest);
    }
}

std::string RedisStore::ReadLine()
{
    std::size_t end = std::string::npos;
    while ((end = _received.find("\r\n")) == std::string::npos)
        Receive();
    std::string line = _received.substr(0, end);
    _received.erase(0, end + 2);
    return line;
}

std::string RedisStore::ReadBytes(std::size_t count)
{
    if (count > MostAnswerBytes)
        throw std::runtime_error("Redis answers too much.");
    while (_received.size() < count)
        Receive();
    std::string bytes = _received.substr(0, count);
    _received.erase(0, count);
    return bytes;
}

void RedisStore::Receive()
{
    char block[16384];
    const ssize_t count = ::recv(_socket, block, sizeof block, 0);
    if (count <= 0 || _received.size() > MostAnswerBytes)
        throw std::runtime_error("Redis does not answer.");
    _received.append(block, static_cast<std::size_t>(count));
}

void RedisStore::Send(std::string_view bytes)
{
    while (!bytes.empty()) {
        const ssize_t count = ::send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count <= 0)
            throw std::runtime_error("Redis can't be reached.");
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
}

void RedisStore::Connect()
{
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (::getaddrinfo(_host.c_str(), _port.c_str(), &wanted, &found) != 0)
        throw std::runtime_error("There is no such place for Redis: " + _host);
    for (const addrinfo* place = found; place && _socket < 0; place = place->ai_next) {
        _socket = ::socket(place->ai_family, place->ai_socktype | SOCK_CLOEXEC, place->ai_protocol);
        const timeval patience{.tv_sec = 1};
        ::setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        ::setsockopt(_socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
        const int now = 1;
        ::setsockopt(_socket, IPPROTO_TCP, TCP_NODELAY, &now, sizeof now);
        if (::connect(_socket, place->ai_addr, place->ai_addrlen) != 0)
            Disconnect();
    }
    ::freeaddrinfo(found);
    if (_socket < 0)
        throw std::runtime_error("Redis can't be reached.");
}

void RedisStore::Disconnect()
{
    if (_socket >= 0)
        ::close(_socket);
    _socket = -1;
    _received.clear();
}
