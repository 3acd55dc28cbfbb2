#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The save keeps what a player has unlocked, visited or finished as lists of ids. Each id stands there once.
namespace Data
{
using IdList = std::optional<std::vector<std::string>>;

inline const std::vector<std::string>& IdsIn(const IdList& ids)
{
    static const std::vector<std::string> none;
    return ids ? *ids : none;
}

inline bool Contains(const IdList& ids, std::string_view id)
{
    return ids && std::ranges::find(*ids, id) != ids->end();
}

inline void AddOnce(IdList& ids, const std::string& id)
{
    if (!Contains(ids, id))
        (ids ? *ids : ids.emplace()).push_back(id);
}

inline void Remove(IdList& ids, const std::string& id)
{
    if (ids)
        std::erase(*ids, id);
}

// For lists in which an id may stand more than once, like the slugs in a building. False when it was not there.
inline bool RemoveFirst(std::vector<std::string>& ids, const std::string& id)
{
    const auto found = std::ranges::find(ids, id);
    if (found == ids.end())
        return false;
    ids.erase(found);
    return true;
}
} // namespace Data
