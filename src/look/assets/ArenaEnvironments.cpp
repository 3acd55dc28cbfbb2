/*
 * Reads all environment records at construction and then answers lookups from memory. Keys and
 * records lie in two vectors that share an index.
 */
#include "look/assets/ArenaEnvironments.h"

#include "base/LetterCase.h"
#include "base/Log.h"
#include "engine/assets/Assets.h"
#include "schema/places_generated.h"

#include <algorithm>

ArenaEnvironments::ArenaEnvironments(Assets& assets)
{
    for (const Catalogue::Entry* entry : assets.Locations("ArenaEnvironments", Catalogue::Kind::Record)) {
        const std::string key = entry->Name();
        // TryGet already works on the entries read so far and ignores capitals, so "env_meadow"
        // and "Env_Meadow" count as the same key and stop the construction.
        if (TryGet(key))
            throw std::invalid_argument("There are two environments called " + key);
        _keys.push_back(key);
        _records.push_back(
            Data::Load<Data::ArenaEnvironmentData>(*assets.Get<std::string>(entry->Address), entry->File));
    }
}

Data::Record<Data::ArenaEnvironmentData> ArenaEnvironments::TryGet(std::string_view id) const
{
    const auto found = std::ranges::find_if(_keys, [&](const std::string& key) { return EqualsIgnoringCase(key, id); });
    return found == _keys.end() ? nullptr : _records[std::size_t(found - _keys.begin())];
}

Data::Record<Data::ArenaEnvironmentData> ArenaEnvironments::Get(std::string_view id) const
{
    if (const auto found = TryGet(id))
        return found;
    Log::Error("There is no environment '" + std::string(id) + "'.");
    // With no environments at all, at(0) throws std::out_of_range instead of returning a record.
    return _records.at(0);
}
