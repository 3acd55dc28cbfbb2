#pragma once
#include "data/maps/MapObjectManager.h"
#include "data/maps/TileMap.h"

namespace QvEd
{
struct SerializedMapData;

// A map that is being edited: its terrain and what stands on it. Whoever listens to them goes on when another map is
// shown.
struct EdMap {
    TileMap Tiles;
    MapObjectManager Objects;

    SerializedMapData Document() const;
    void Show(const SerializedMapData& document); // in place of all that was there
};
} // namespace QvEd
