/*
 * Loads the tile pictures of one environment up front and then answers which one an encoded tile
 * shows, and how far it is turned. The constructor fills a table indexed by terrain type with
 * weighted plain variants and, except for open ground, four base seams. CreateTile decodes a tile,
 * looks up its terrain and either lets Pick choose a plain variant or turns a base seam into
 * place. It changes nothing in the set, so the same tile and number give the same result.
 */
#include "arena/map/ArenaTileset.h"

#include "engine/assets/Assets.h"

#include <numeric>

using QvSim::TileTerrainType;
using QvSim::TileTransitionShape;

// An id that is neither of the two named ones gets the last color.
ArenaTileset::ArenaTileset(Assets& assets, const std::string& environmentId)
    : Beyond(environmentId == "env_frost"   ? Color::Hex(0xdce8ec)
             : environmentId == "env_ember" ? Color::Hex(0xb39484)
                                            : Color::Hex(0xa3bd78))
{
    // "env_meadow" finds its pictures in "meadow".
    const std::string folder = "Pictures/tiles/" + environmentId.substr(environmentId.find('_') + 1) + "/";
    const auto load = [&](const std::string& name) {
        return std::make_shared<Material>(name, assets.Get<Picture>(folder + name));
    };
    // The plain ones come often, those with something on them now and then.
    const auto fill = [&](TileTerrainType type, const std::string& name, std::initializer_list<int> frequencies) {
        // Types that are not filled below keep an empty entry, for which CreateTile returns none.
        Terrain& terrain = _terrains[std::size_t(type)];
        // The names count from 1, as the size is read before the push: four frequencies for
        // "ground" load "ground_1" to "ground_4".
        for (const int frequency : frequencies)
            terrain.Solid.push_back({load(name + "_" + std::to_string(terrain.Solid.size() + 1)), frequency});
        if (type != TileTerrainType::Ground)
            terrain.ToGround = {load(name + "_0001"), load(name + "_0011"), load(name + "_0110"), load(name + "_0111")};
    };
    fill(TileTerrainType::Ground, "ground", {6, 2, 2, 1});
    fill(TileTerrainType::Path, "path", {3, 2, 1});
    fill(TileTerrainType::Pit, "pit", {2, 1});
    fill(TileTerrainType::Cliff, "cliff", {2, 1});
}

// Walks along the frequencies until the scaled number is used up. With 6, 2, 2 and 1 the total is
// 11, so 0.6 gives 6; the first variant leaves 0, the second goes below it and is taken.
const ArenaTileset::Variant* ArenaTileset::Pick(const std::vector<Variant>& variants, float number)
{
    const int total = std::accumulate(variants.begin(), variants.end(), 0,
                                      [](int sum, const Variant& variant) { return sum + variant.RelativeFrequency; });
    int left = int(number * float(total));
    for (const Variant& variant : variants)
        if ((left -= variant.RelativeFrequency) < 0)
            return &variant;
    // A number of 1 or more gets here and takes the last variant.
    return variants.empty() ? nullptr : &variants.back();
}

std::optional<ArenaTileset::Tile> ArenaTileset::CreateTile(std::uint16_t encoded, float number) const
{
    const QvSim::TileTypeDecodeResult tile = QvSim::TileTypeEncoder::Decode(encoded);
    const std::size_t type = std::size_t(tile.TileType);
    // Keeps a type beyond the table from being used as an index.
    if (type >= _terrains.size())
        return std::nullopt;
    if (tile.TransitionShape == TileTransitionShape::None) {
        const Variant* variant = Pick(_terrains[type].Solid, number);
        return variant ? std::optional<Tile>({variant->Look}) : std::nullopt;
    }
    if (!_terrains[type].ToGround)
        return std::nullopt;
    // A quarter turn carries the lower right corner to the lower left, and that to the upper left.
    const Seams& seams = *_terrains[type].ToGround;
    switch (tile.TransitionShape) {
    case TileTransitionShape::Shape0001:
        return Tile{seams.One, 0};
    case TileTransitionShape::Shape0010:
        return Tile{seams.One, 90};
    case TileTransitionShape::Shape1000:
        return Tile{seams.One, 180};
    case TileTransitionShape::Shape0100:
        return Tile{seams.One, 270};
    case TileTransitionShape::Shape0011:
        return Tile{seams.Two, 0};
    case TileTransitionShape::Shape1010:
        return Tile{seams.Two, 90};
    case TileTransitionShape::Shape1100:
        return Tile{seams.Two, 180};
    case TileTransitionShape::Shape0101:
        return Tile{seams.Two, 270};
    // A half turn maps the diagonal onto itself, so two turns cover it where the other seams need
    // four.
    case TileTransitionShape::Shape0110:
        return Tile{seams.Diagonal, 0};
    case TileTransitionShape::Shape1001:
        return Tile{seams.Diagonal, 90};
    case TileTransitionShape::Shape0111:
        return Tile{seams.Three, 0};
    case TileTransitionShape::Shape1011:
        return Tile{seams.Three, 90};
    case TileTransitionShape::Shape1110:
        return Tile{seams.Three, 180};
    // Takes whatever has no case above, which includes three open corners without the lower left.
    default:
        return Tile{seams.Three, 270};
    }
}
