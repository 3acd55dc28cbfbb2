#pragma once
#include "hosting/state/IStore.h"

#include <chrono>
#include <deque>
#include <sys/socket.h>

// Remembers in a Redis server, so that several services serve the same players, and each of them may end. While one
// waits for it, all matches wait: it has a tenth of a second for each answer, and within a second for all slow ones
// together. When it needs longer it is left alone for five seconds, in which every question fails at once with
// StoreAway. All times are the server's own.
class RedisStore final : public IStore
{
public:
    explicit RedisStore(const std::string& address); // "host:port", which is looked up only now
    ~RedisStore() override { Disconnect(); }
    RedisStore(const RedisStore&) = delete;

    std::optional<std::string> Get(const std::string& key) override;
    std::vector<std::optional<std::string>> GetAll(const std::vector<std::string>& keys) override;
    void Set(const std::string& key, const std::string& text, double seconds) override;
    bool SetIfFree(const std::string& key, const std::string& text, double seconds) override;
    bool Replace(const std::string& key, const std::string& old, const std::string& text) override;
    void Renew(const std::string& key, double seconds) override;
    void Remove(const std::string& key) override;

    void Enlist(const std::string& list, const std::string& id) override;
    void Strike(const std::string& list, const std::string& id) override;
    std::vector<std::string> Listed(const std::string& list, double withinSeconds) override;
    bool HasAnsweredFor(double seconds) const override;

private:
    using Clock = std::chrono::steady_clock;
    struct Place {
        sockaddr_storage Address;
        socklen_t Length;
    };
    static std::vector<Place> Find(const std::string& address);
    // What the server answers: nothing, a text (numbers too), or a list of both.
    struct Answer {
        std::optional<std::string> Text;
        std::vector<std::optional<std::string>> List;
    };
    Answer Ask(const std::vector<std::string>& words);
    void NoteAnswer(Clock::time_point asked);
    void NoteFailure(const char* why);
    void Connect();
    void Disconnect();
    void WaitFor(short event); // until the socket can read or write
    void Send(std::string_view bytes);
    Answer Read(int depth = 0);
    std::string ReadLine();
    std::string ReadBytes(std::size_t count);
    void Receive();

    const std::vector<Place> _places;
    Clock::time_point _deadline;   // of the present question
    Clock::time_point _restsUntil; // after it has been too slow
    struct SlowAnswer {
        Clock::time_point At;
        Clock::duration Took;
    };
    std::deque<SlowAnswer> _slow; // within the last second
    Clock::time_point _answersSince;
    bool _answers = false;
    int _socket = -1;
    std::string _received;
    std::size_t _read = 0; // of it
};
