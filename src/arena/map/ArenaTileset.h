#pragma once
#include "data/maps/TileTypeEncoder.h"
#include "engine/draw/Mesh.h"

#include <array>
#include <optional>

class Assets;

// The ground of an environment: tiles for each terrain, and seams where a terrain meets open ground.
class ArenaTileset
{
public:
    struct Tile {
        MaterialPtr Look;
        float RotationY = 0;
    };
    struct Variant {
        MaterialPtr Look;
        int RelativeFrequency = 1;
    };

    ArenaTileset(Assets& assets, const std::string& environmentId);

    // What an encoded tile looks like; none when the set has nothing for it. The number, from 0 to below 1, picks one
    // of the variants.
    std::optional<Tile> CreateTile(std::uint16_t encoded, float number) const;
    Color Beyond; // the ground goes on around the map

    static const Variant* Pick(const std::vector<Variant>& variants, float number);

private:
    // Of each base seam, by the corners that are open ground.
    struct Seams {
        MaterialPtr One;      // lower right
        MaterialPtr Two;      // both lower ones
        MaterialPtr Diagonal; // upper right and lower left
        MaterialPtr Three;    // all but the upper left
    };
    struct Terrain {
        std::vector<Variant> Solid;
        std::optional<Seams> ToGround; // open ground has none
    };
    std::array<Terrain, 8> _terrains; // by type
};
