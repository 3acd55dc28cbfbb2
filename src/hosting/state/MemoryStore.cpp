#include "hosting/state/MemoryStore.h"

namespace
{
constexpr double ClearEverySeconds = 30;
constexpr double MostSecondsListed = 24 * 3600;
} // namespace

MemoryStore::Kept* MemoryStore::Find(const std::string& key)
{
    const auto found = _texts.find(key);
    return found == _texts.end() || found->second.Until <= _clock.RealTime() ? nullptr : &found->second;
}

std::optional<std::string> MemoryStore::Get(const std::string& key)
{
    const Kept* kept = Find(key);
    return kept ? std::optional(kept->Text) : std::nullopt;
}

std::vector<std::optional<std::string>> MemoryStore::GetAll(const std::vector<std::string>& keys)
{
    std::vector<std::optional<std::string>> texts;
    for (const std::string& key : keys)
        texts.push_back(Get(key));
    return texts;
}

void MemoryStore::Set(const std::string& key, const std::string& text, double seconds)
{
    ForgetTheOld();
    _texts[key] = {text, _clock.RealTime() + seconds};
}

bool MemoryStore::SetIfFree(const std::string& key, const std::string& text, double seconds)
{
    if (Find(key))
        return false;
    Set(key, text, seconds);
    return true;
}

bool MemoryStore::Replace(const std::string& key, const std::string& old, const std::string& text)
{
    Kept* kept = Find(key);
    if (!kept || kept->Text != old)
        return false;
    kept->Text = text;
    return true;
}

void MemoryStore::Renew(const std::string& key, double seconds)
{
    if (Kept* kept = Find(key))
        kept->Until = _clock.RealTime() + seconds;
}

void MemoryStore::Enlist(const std::string& list, const std::string& id)
{
    _lists[list][id] = _clock.RealTime();
}

void MemoryStore::Strike(const std::string& list, const std::string& id)
{
    const auto found = _lists.find(list);
    if (found == _lists.end())
        return;
    found->second.erase(id);
    if (found->second.empty())
        _lists.erase(found);
}

std::vector<std::string> MemoryStore::Listed(const std::string& list, double withinSeconds)
{
    const auto found = _lists.find(list);
    if (found == _lists.end())
        return {};
    const double since = _clock.RealTime() - withinSeconds;
    std::erase_if(found->second, [since](const auto& entry) { return entry.second < since; });
    std::vector<std::string> ids;
    for (const auto& [id, time] : found->second)
        ids.push_back(id);
    return ids;
}

void MemoryStore::ForgetTheOld()
{
    const double now = _clock.RealTime();
    if (now - _lastCleared < ClearEverySeconds)
        return;
    _lastCleared = now;
    std::erase_if(_texts, [now](const auto& entry) { return entry.second.Until <= now; });
    for (auto& [name, ids] : _lists)
        std::erase_if(ids, [now](const auto& id) { return now - id.second > MostSecondsListed; });
    std::erase_if(_lists, [](const auto& list) { return list.second.empty(); });
}
