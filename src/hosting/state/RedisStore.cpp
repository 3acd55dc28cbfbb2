#include "hosting/state/RedisStore.h"

#include "base/Log.h"

#include <cstring>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

namespace
{
constexpr std::size_t MostAnswerBytes = 16 * 1024 * 1024;
constexpr std::chrono::milliseconds MostForAnAnswer(100);
constexpr std::chrono::milliseconds Slow(10); // an answer that is no faster
constexpr std::chrono::milliseconds MostForSlowAnswers(100);
constexpr std::chrono::seconds SlowWithin(1);
constexpr std::chrono::seconds Rest(5);
// Each sees and changes at once, whoever else writes. Several services would not agree on the time.
constexpr const char* ReplaceScript = "if redis.call('GET', KEYS[1]) ~= ARGV[1] then return 0 end "
                                      "redis.call('SET', KEYS[1], ARGV[2], 'KEEPTTL') return 1";
constexpr const char* EnlistScript = "redis.call('ZADD', KEYS[1], redis.call('TIME')[1], ARGV[1]) "
                                     "redis.call('EXPIRE', KEYS[1], 86400) return 1";
constexpr const char* ListedScript = "local since = redis.call('TIME')[1] - ARGV[1] "
                                     "redis.call('ZREMRANGEBYSCORE', KEYS[1], '-inf', '(' .. since) "
                                     "return redis.call('ZRANGEBYSCORE', KEYS[1], since, '+inf')";

std::string Milliseconds(double seconds)
{
    return std::to_string(static_cast<long long>(seconds * 1000));
}
} // namespace

RedisStore::RedisStore(const std::string& address) : _places(Find(address))
{
    Ask({"PING"}); // who starts the services hears at once when it is not there
}

// ---------------------------------------------------------------- what is kept

std::optional<std::string> RedisStore::Get(const std::string& key)
{
    return Ask({"GET", key}).Text;
}
std::vector<std::optional<std::string>> RedisStore::GetAll(const std::vector<std::string>& keys)
{
    if (keys.empty())
        return {};
    std::vector<std::string> words{"MGET"};
    words.insert(words.end(), keys.begin(), keys.end());
    return Ask(words).List;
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
    Ask({"EVAL", EnlistScript, "1", list, id});
}
void RedisStore::Strike(const std::string& list, const std::string& id)
{
    Ask({"ZREM", list, id});
}
std::vector<std::string> RedisStore::Listed(const std::string& list, double withinSeconds)
{
    std::vector<std::string> ids;
    for (auto& id : Ask({"EVAL", ListedScript, "1", list, std::to_string(static_cast<long long>(withinSeconds))}).List)
        ids.push_back(std::move(id).value_or(""));
    return ids;
}
bool RedisStore::HasAnsweredFor(double seconds) const
{
    return _answers && Clock::now() - _answersSince >= std::chrono::duration<double>(seconds);
}

// ---------------------------------------------------------------- the server's own language

RedisStore::Answer RedisStore::Ask(const std::vector<std::string>& words)
{
    std::string request = "*" + std::to_string(words.size()) + "\r\n";
    for (const std::string& word : words)
        request += "$" + std::to_string(word.size()) + "\r\n" + word + "\r\n";
    const Clock::time_point now = Clock::now();
    if (now < _restsUntil)
        throw StoreAway("Redis rests.");
    _deadline = now + MostForAnAnswer;
    try {
        if (_socket < 0)
            Connect();
        Send(request);
        Answer answer = Read();
        _received.erase(0, std::exchange(_read, 0));
        NoteAnswer(now);
        return answer;
    } catch (const StoreAway& failure) {
        Disconnect(); // half an answer would be taken for the next one
        NoteFailure(failure.what());
        throw;
    }
}

void RedisStore::NoteAnswer(Clock::time_point asked)
{
    const Clock::time_point now = Clock::now();
    if (!std::exchange(_answers, true)) {
        _answersSince = now;
        Log::Information("Redis answers.");
    }
    if (now - asked <= Slow)
        return;
    _slow.push_back({now, now - asked});
    while (now - _slow.front().At > SlowWithin)
        _slow.pop_front();
    Clock::duration cost{};
    for (const SlowAnswer& answer : _slow)
        cost += answer.Took;
    if (cost < MostForSlowAnswers)
        return;
    _slow.clear();
    _restsUntil = now + Rest;
    NoteFailure("Redis answers slowly.");
}

void RedisStore::NoteFailure(const char* why)
{
    if (std::exchange(_answers, false))
        Log::Warning(why);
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
            answer.List.push_back(Read(depth + 1).Text);
        return answer;
    }
    default:
        throw StoreAway("Redis refuses a call: " + rest);
    }
}

std::string RedisStore::ReadLine()
{
    std::size_t end = std::string::npos;
    while ((end = _received.find("\r\n", _read)) == std::string::npos)
        Receive();
    std::string line = _received.substr(_read, end - _read);
    _read = end + 2;
    return line;
}

std::string RedisStore::ReadBytes(std::size_t count)
{
    if (count > MostAnswerBytes)
        throw StoreAway("Redis answers too much.");
    while (_received.size() < _read + count)
        Receive();
    std::string bytes = _received.substr(_read, count);
    _read += count;
    return bytes;
}

void RedisStore::WaitFor(short event)
{
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(_deadline - Clock::now());
    pollfd socket{_socket, event, 0};
    if (left.count() > 0 && ::poll(&socket, 1, static_cast<int>(left.count())) > 0)
        return;
    _restsUntil = Clock::now() + Rest;
    throw StoreAway("Redis does not answer in time.");
}

void RedisStore::Receive()
{
    char block[16384];
    WaitFor(POLLIN);
    const ssize_t count = ::recv(_socket, block, sizeof block, 0);
    if (count <= 0 || _received.size() > MostAnswerBytes)
        throw StoreAway("Redis has ended the connection.");
    _received.append(block, static_cast<std::size_t>(count));
}

void RedisStore::Send(std::string_view bytes)
{
    while (!bytes.empty()) {
        WaitFor(POLLOUT);
        const ssize_t count = ::send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count <= 0)
            throw StoreAway("Redis has ended the connection.");
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
}

std::vector<RedisStore::Place> RedisStore::Find(const std::string& address)
{
    const std::size_t colon = address.rfind(':');
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (colon == std::string::npos ||
        ::getaddrinfo(address.substr(0, colon).c_str(), address.substr(colon + 1).c_str(), &wanted, &found) != 0)
        throw std::runtime_error("There is no such place for Redis: " + address);
    std::vector<Place> places;
    for (const addrinfo* each = found; each; each = each->ai_next) {
        Place& place = places.emplace_back();
        place.Length = each->ai_addrlen;
        std::memcpy(&place.Address, each->ai_addr, each->ai_addrlen);
    }
    ::freeaddrinfo(found);
    return places;
}

void RedisStore::Connect()
{
    for (const Place& place : _places) {
        _socket = ::socket(place.Address.ss_family, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
        const int now = 1;
        ::setsockopt(_socket, IPPROTO_TCP, TCP_NODELAY, &now, sizeof now);
        int refusal = 0;
        if (::connect(_socket, reinterpret_cast<const sockaddr*>(&place.Address), place.Length) != 0)
            refusal = errno;
        if (refusal == EINPROGRESS) {
            WaitFor(POLLOUT);
            socklen_t size = sizeof refusal;
            ::getsockopt(_socket, SOL_SOCKET, SO_ERROR, &refusal, &size);
        }
        if (refusal == 0)
            return;
        Disconnect();
    }
    throw StoreAway("Redis can't be reached: redis-server starts it.");
}

void RedisStore::Disconnect()
{
    if (_socket >= 0)
        ::close(_socket);
    _socket = -1;
    _received.clear();
    _read = 0;
}
