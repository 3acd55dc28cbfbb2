#pragma once
#include "data/maps/TileCoord.h"

#include <nlohmann/json_fwd.hpp>

#include <optional>
#include <string_view>
#include <vector>

// Reads and writes a map key by key, from dictionaries whose values may have any type. The game and the editor read the
// whole document at once instead: see SerializedMapData.
namespace QvEd::EdMapSerializer
{
using Dict = nlohmann::json;

Dict CreateTileCoordDict(QvSim::TileCoord coord);
void WriteCoordInto(Dict& dict, QvSim::TileCoord coord);
std::optional<QvSim::TileCoord> TryReadTileCoordDict(const Dict& dict);

// What stands under the key, as what is asked for: 12 may also be written as "12" or 12.0. None when it is missing or
// is something else.
std::optional<std::int32_t> TryParseInt(const Dict& dict, std::string_view key);
std::optional<std::uint16_t> TryParseUShort(const Dict& dict, std::string_view key);
std::optional<bool> TryParseBool(const Dict& dict, std::string_view key);
const Dict* TryParseDict(const Dict& parent, std::string_view key);
const Dict* TryParseObjectList(const Dict& parent, std::string_view key);
// Throws std::invalid_argument for a list that holds anything else.
std::optional<std::vector<std::uint16_t>> TryParseUShortList(const Dict& parent, std::string_view key);
} // namespace QvEd::EdMapSerializer
