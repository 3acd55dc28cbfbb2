#pragma once
#include "base/Result.h"

#include <string>
#include <vector>

// Where the maps that a player makes are kept: "map_<name>.json" in one folder.
namespace QvEd::MapFiles
{
std::string Folder();
// The path of the map of that name. A name that would lead out of the folder is refused.
Result<std::string> PathFor(const std::string& mapName);
std::string NameOf(const std::string& path); // "pond" of ".../map_pond.json"
// The paths of all maps, in name order.
std::vector<std::string> List();
} // namespace QvEd::MapFiles
