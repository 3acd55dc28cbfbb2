#pragma once
#include "data/maps/MapObjectData.h"
#include "sim/maps/SimTileHelper.h"

namespace QvSim
{

// A decoration of the map. It does nothing in a battle; views make theirs from the map itself.
struct Prop {
    struct Config {
        FixedVector2 PropPosition;
        int PropIndex = 0; // in the map's set of props
        float PropRotation = 0;
        std::uint16_t TerrainTile = 0; // on which it stands, encoded
    };

    explicit Prop(const Config& config) : Configuration(config) {}
    explicit Prop(const MODProp& place)
        : Prop({SimTileHelper::CenterOfTile(place.Coord()), place.PropSlotIndex, place.PropRotation, place.TerrainTile})
    {
    }

    const Config Configuration;
};

} // namespace QvSim
