#pragma once
#include "hosting/state/IStore.h"

#include <initializer_list>

// Remembers in a Redis server, so that several services serve the same players, and each of them may end. Throws when
// the server doesn't answer: that call fails, and the next one tries again.
class RedisStore final : public IStore
{
public:
    explicit RedisStore(const std::string& address); // "host:port"
    ~RedisStore() override { Disconnect(); }
    RedisStore(const RedisStore&) = delete;

    std::optional<std::string> Get(const std::string& key) override;
    void Set(const std::string& key, const std::string& text, double seconds) override;
    bool SetIfFree(const std::string& key, const std::string& text, double seconds) override;
    bool Replace(const std::string& key, const std::string& old, const std::string& text) override;
    void Renew(const std::string& key, double seconds) override;
    void Remove(const std::string& key) override;

    void Enlist(const std::string& list, const std::string& id) override;
    void Strike(const std::string& list, const std::string& id) override;
    std::vector<std::string> Listed(const std::string& list, double withinSeconds) override;

private:
    // What the server answers: nothing, a text (numbers too), or a list of texts.
    struct Answer {
        std::optional<std::string> Text;
        std::vector<std::string> List;
    };
    Answer Ask(std::initializer_list<std::string> words);
    void Connect();
    void Disconnect();
    void Send(std::string_view bytes);
    Answer Read(int depth = 0);
    std::string ReadLine();
    std::string ReadBytes(std::size_t count);
    void Receive();

    std::string _host;
    std::string _port;
    int _socket = -1;
    std::string _received; // and not read yet
};
