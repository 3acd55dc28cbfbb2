#pragma once
#include "data/maps/TileTypeEncoder.h"
#include "engine/draw/Mesh.h"

#include <array>
#include <optional>
#include <span>

class Assets;
namespace Data
{
struct ArenaEnvironmentData;
}

// One of the looks that a tile can have, and how often it comes beside the others.
struct TileVariantFrequency {
    MaterialPtr Tile;
    int RelativeFrequency = 1;

    // The number, from 0 to below 1, decides. None only when there are none.
    static const TileVariantFrequency* GetRandomTemplate(std::span<const TileVariantFrequency> variants, float number);
};

struct RotatedTileConfig {
    MaterialPtr Tile;
    float RotationY = 0; // degrees
};

// The seams between a terrain and open ground: four tiles that fit every shape when they are turned. The digits of
// their names tell which corners are ground.
struct RotatableTransitionTiles {
    std::vector<TileVariantFrequency> TileVariants0001;
    std::vector<TileVariantFrequency> TileVariants0011;
    std::vector<TileVariantFrequency> TileVariants0110;
    std::vector<TileVariantFrequency> TileVariants0111;

    RotatedTileConfig GetConfig(QvSim::TileTransitionShape shape, float number) const; // no tile when it isn't a seam
};

// The ground of an environment: tiles for each terrain, and seams where a terrain meets open ground.
class ArenaTileFactory
{
public:
    ArenaTileFactory(Assets& assets, const Data::ArenaEnvironmentData& environment);

    // What an encoded tile looks like; none when the environment has nothing for it. The number picks a variant.
    std::optional<RotatedTileConfig> CreateTile(std::uint16_t encoded, float number) const;

private:
    struct Terrain {
        std::vector<TileVariantFrequency> Solid;
        RotatableTransitionTiles ToGround; // open ground has none
    };
    std::array<Terrain, 8> _terrains; // by type
};
