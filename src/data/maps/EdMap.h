#pragma once
#include "base/Result.h"
#include "data/maps/MapObjectManager.h"
#include "data/maps/TileMap.h"

#include <string_view>

namespace QvEd
{
// A map that is being edited: its terrain and what stands on it.
struct EdMap {
    TileMap Tiles;
    MapObjectManager Objects;
};

std::string SerializeMap(const EdMap& map);
// Checks the whole text before it makes anything.
Result<std::unique_ptr<EdMap>> DeserializeMap(std::string_view json);
} // namespace QvEd
