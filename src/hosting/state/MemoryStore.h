#pragma once
#include "base/Clock.h"
#include "hosting/state/IStore.h"

#include <unordered_map>

// Remembers as long as the process runs.
class MemoryStore final : public IStore
{
public:
    explicit MemoryStore(const Clock& clock) : _clock(clock) {}

    std::optional<std::string> Get(const std::string& key) override;
    std::vector<std::optional<std::string>> GetAll(const std::vector<std::string>& keys) override;
    void Set(const std::string& key, const std::string& text, double seconds) override;
    bool SetIfFree(const std::string& key, const std::string& text, double seconds) override;
    bool Replace(const std::string& key, const std::string& old, const std::string& text) override;
    void Renew(const std::string& key, double seconds) override;
    void Remove(const std::string& key) override { _texts.erase(key); }

    void Enlist(const std::string& list, const std::string& id) override;
    void Strike(const std::string& list, const std::string& id) override;
    std::vector<std::string> Listed(const std::string& list, double withinSeconds) override;
    bool HasAnsweredFor(double) const override { return true; }

private:
    struct Kept {
        std::string Text;
        double Until;
    };
    Kept* Find(const std::string& key);
    void ForgetTheOld();

    const Clock& _clock;
    double _lastCleared = 0;
    std::unordered_map<std::string, Kept> _texts;
    std::unordered_map<std::string, std::unordered_map<std::string, double>> _lists;
};
