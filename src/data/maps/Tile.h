#pragma once
#include "data/maps/TileTypeEncoder.h"

#include <array>
#include <string>

namespace QvEd
{
using QvSim::TileTerrainType;
using QvSim::TileTransitionShape;

// Top is towards +Z, right towards +X.
enum class CornerLoc : std::int32_t { TopLeft, TopRight, BottomLeft, BottomRight };
constexpr std::array AllCorners = {CornerLoc::TopLeft, CornerLoc::TopRight, CornerLoc::BottomLeft,
                                   CornerLoc::BottomRight};

struct Corner {
    TileTerrainType TerrainType = TileTerrainType::None;
    bool Locked = false; // keeps its terrain while a stroke is painted
};

// A tile that is being edited: a terrain for each corner. It is valid, that is, the tile set can draw it, when all four
// agree or when they are of ground and one other terrain.
class Tile
{
public:
    explicit Tile(std::uint16_t encodedTile) { Set(encodedTile); }
    explicit Tile(TileTerrainType solidType)
    {
        Set(solidType);
        UnlockAllCorners();
    }

    void Set(std::uint16_t encodedTile);
    void Set(TileTerrainType solidType); // and locks all corners
    // A locked corner keeps its terrain.
    void SetCorner(CornerLoc corner, TileTerrainType terrain, bool lockCorner);
    // Works out the tile's types from its corners. False leaves them as they were last.
    bool TryValidate();
    // Makes the tile a blend of its first locked corner's terrain with ground. Without a locked corner nothing happens.
    void Rectify();
    void UnlockAllCorners();

    TileTerrainType GetCornerTerrain(CornerLoc corner) const { return At(corner).TerrainType; }
    bool IsCornerLocked(CornerLoc corner) const { return At(corner).Locked; }

    bool IsValid() const { return _isValid; }
    TileTerrainType MainType() const { return _mainType; }
    TileTerrainType OtherType() const { return _otherType; }
    TileTransitionShape TransitionShape() const { return _transitionShape; }
    std::uint16_t EncodedTile() const
    {
        return QvSim::TileTypeEncoder::Encode(_mainType, _otherType, _transitionShape);
    }
    std::string ToString() const; // for the log

private:
    const Corner& At(CornerLoc corner) const { return _corners[static_cast<std::size_t>(corner)]; }
    Corner& At(CornerLoc corner) { return _corners[static_cast<std::size_t>(corner)]; }
    void BakeSolid(TileTerrainType terrain);
    void BakeTransition(TileTerrainType mainType);

    TileTerrainType _mainType = TileTerrainType::None;
    TileTerrainType _otherType = TileTerrainType::None;
    TileTransitionShape _transitionShape = TileTransitionShape::None;
    std::array<Corner, 4> _corners;
    bool _isValid = false;
};
} // namespace QvEd
