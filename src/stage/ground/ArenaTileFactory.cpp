/*
 * Turns encoded map tiles into a material and a rotation. The constructor loads the variants of
 * four terrains, with seams for all but open ground; CreateTile decodes a tile and takes either a
 * solid variant or a seam, which GetConfig turns to fit. In both cases GetRandomTemplate picks by
 * weight from the number that the caller gives, so the same number brings the same look again.
 * After construction nothing changes any more.
 */
#include "stage/ground/ArenaTileFactory.h"

#include "data/Record.h"
#include "engine/assets/Assets.h"
#include "schema/places_generated.h"

#include <numeric>

using QvSim::TileTerrainType;
using QvSim::TileTransitionShape;

// Walks along the weights until the number is used up. With weights 3 and 1, 0.7 gives int(2.8) =
// 2, and 2 - 3 is below 0: the first. 0.8 gives 3, which leaves 0 after the first and -1 after the
// second: the second.
const TileVariantFrequency* TileVariantFrequency::GetRandomTemplate(std::span<const TileVariantFrequency> variants,
                                                                    float number)
{
    const int total =
        std::accumulate(variants.begin(), variants.end(), 0,
                        [](int sum, const TileVariantFrequency& variant) { return sum + variant.RelativeFrequency; });
    int left = int(number * float(total));
    for (const TileVariantFrequency& variant : variants)
        if ((left -= variant.RelativeFrequency) < 0)
            return &variant;
    // Reached when the weights run out first, as with a number of 1 or weights that are all 0; the
    // last variant then stands in.
    return variants.empty() ? nullptr : &variants.back();
}

// A quarter turn carries the lower right corner to the lower left, and that to the upper left.
RotatedTileConfig RotatableTransitionTiles::GetConfig(TileTransitionShape shape, float number) const
{
    // Which of the four lists to draw from, as a pointer to the member, and how far to turn its
    // tile.
    struct Turned {
        std::vector<TileVariantFrequency> RotatableTransitionTiles::* Variants;
        float RotationY;
    };
    constexpr auto one = &RotatableTransitionTiles::TileVariants0001, two = &RotatableTransitionTiles::TileVariants0011,
                   diagonal = &RotatableTransitionTiles::TileVariants0110,
                   three = &RotatableTransitionTiles::TileVariants0111;
    // The digits stand for upper left, upper right, lower left and lower right. Entries are in the
    // order of the shapes' values, from 1 to 14: 1010 is 10, so index 9, the 0011 tile turned by
    // 90. The diagonal needs only two angles, as half a turn brings it back onto itself.
    static constexpr std::array<Turned, 14> shapes{{{one, 0},       // 0001
                                                    {one, 90},      // 0010
                                                    {two, 0},       // 0011
                                                    {one, 270},     // 0100
                                                    {two, 270},     // 0101
                                                    {diagonal, 0},  // 0110
                                                    {three, 0},     // 0111
                                                    {one, 180},     // 1000
                                                    {diagonal, 90}, // 1001
                                                    {two, 90},      // 1010
                                                    {three, 90},    // 1011
                                                    {two, 180},     // 1100
                                                    {three, 270},   // 1101
                                                    {three, 180}}}; // 1110
    // A value of 0 wraps round to the largest size_t, so the one test below turns away both that
    // and values above 14.
    const std::size_t index = std::size_t(shape) - 1;
    if (index >= shapes.size())
        return {};
    const auto* variant = TileVariantFrequency::GetRandomTemplate(this->*shapes[index].Variants, number);
    return variant ? RotatedTileConfig{variant->Tile, shapes[index].RotationY} : RotatedTileConfig();
}

ArenaTileFactory::ArenaTileFactory(Assets& assets, const Data::ArenaEnvironmentData& environment)
{
    // The folder is joined to the name as it stands, so it has to bring its own separator. The
    // material is named without it.
    const auto load = [&](const std::string& name) {
        return std::make_shared<Material>(name, assets.Get<Picture>(environment.TileFolder()->str() + name));
    };
    // The plain tile always takes part, with weight 1; SeamVariants only adds to it. The
    // underscore ties a variant to its seam: path_0001_b joins path_0001, but not path_0011.
    const auto seam = [&](const std::string& name) {
        std::vector<TileVariantFrequency> variants{{load(name), 1}};
        for (const Data::TileVariantData* variant : Data::Each(environment.SeamVariants()))
            if (const std::string other = variant->Tile()->str(); other.starts_with(name + "_"))
                variants.push_back({load(other), variant->RelativeFrequency()});
        return variants;
    };
    // Solid variants come from the terrain's own list, seams from names built on a prefix. An
    // empty prefix leaves the seams empty, and GetConfig then gives no tile.
    const auto fill = [&](TileTerrainType type, const auto& variants, const std::string& seams) {
        Terrain& terrain = _terrains[std::size_t(type)];
        for (const Data::TileVariantData* variant : variants)
            terrain.Solid.push_back({load(variant->Tile()->str()), variant->RelativeFrequency()});
        if (!seams.empty())
            terrain.ToGround = {seam(seams + "_0001"), seam(seams + "_0011"), seam(seams + "_0110"),
                                seam(seams + "_0111")};
    };
    // Types not filled here keep empty lists, so CreateTile has nothing to give for them.
    fill(TileTerrainType::Ground, *environment.GroundTiles(), "");
    fill(TileTerrainType::Path, *environment.PathTiles(), "path");
    fill(TileTerrainType::Pit, *environment.PitTiles(), "pit");
    fill(TileTerrainType::Cliff, *environment.CliffTiles(), "cliff");
}

std::optional<RotatedTileConfig> ArenaTileFactory::CreateTile(std::uint16_t encoded, float number) const
{
    const QvSim::TileTypeDecodeResult tile = QvSim::TileTypeEncoder::Decode(encoded);
    const std::size_t type = std::size_t(tile.TileType);
    if (type >= _terrains.size())
        return std::nullopt;
    RotatedTileConfig config;
    // A seam without a tile doesn't fall back to a solid one: the config stays empty, and the
    // caller gets none.
    if (tile.TransitionShape != TileTransitionShape::None)
        config = _terrains[type].ToGround.GetConfig(tile.TransitionShape, number);
    else if (const auto* variant = TileVariantFrequency::GetRandomTemplate(_terrains[type].Solid, number))
        config.Tile = variant->Tile;
    return config.Tile ? std::optional(config) : std::nullopt;
}
