#include "data/maps/Tile.h"

#include <algorithm>

namespace QvEd
{
namespace
{
// The shape's bit for a corner: the top left one is the highest.
constexpr int BitOf(CornerLoc corner)
{
    return 1 << (3 - static_cast<int>(corner));
}
} // namespace

void Tile::Set(std::uint16_t encodedTile)
{
    const QvSim::TileTypeDecodeResult types = QvSim::TileTypeEncoder::Decode(encodedTile);
    _mainType = types.TileType;
    _otherType = types.TileTransitionTo;
    _transitionShape = types.TransitionShape;
    for (const CornerLoc corner : AllCorners) {
        const bool isOther = static_cast<int>(_transitionShape) & BitOf(corner);
        At(corner) = {isOther ? _otherType : _mainType, false};
    }
    _isValid = true;
}

void Tile::Set(TileTerrainType solidType)
{
    _corners.fill({solidType, true});
    BakeSolid(solidType);
}

void Tile::SetCorner(CornerLoc corner, TileTerrainType terrain, bool lockCorner)
{
    if (!At(corner).Locked)
        At(corner) = {terrain, lockCorner};
    TryValidate();
}

bool Tile::TryValidate()
{
    _isValid = false;
    const TileTerrainType first = _corners[0].TerrainType;
    const auto second = std::ranges::find_if(_corners, [&](const Corner& c) { return c.TerrainType != first; });
    if (second == _corners.end()) {
        BakeSolid(first);
        return true;
    }
    const TileTerrainType other = second->TerrainType;
    const bool hasThird =
        std::any_of(second, _corners.end(), [&](Corner c) { return c.TerrainType != first && c.TerrainType != other; });
    if (hasThird)
        return false;
    if (first == TileTerrainType::Ground)
        BakeTransition(other);
    else if (other == TileTerrainType::Ground)
        BakeTransition(first);
    return _isValid;
}

void Tile::Rectify()
{
    const auto locked = std::ranges::find(_corners, true, &Corner::Locked);
    if (locked == _corners.end())
        return;
    for (Corner& corner : _corners)
        if (!corner.Locked)
            corner.TerrainType = TileTerrainType::Ground;
    BakeTransition(locked->TerrainType);
}

void Tile::UnlockAllCorners()
{
    for (Corner& corner : _corners)
        corner.Locked = false;
}

void Tile::BakeSolid(TileTerrainType terrain)
{
    _mainType = terrain;
    _otherType = TileTerrainType::None;
    _transitionShape = TileTransitionShape::None;
    _isValid = true;
}

void Tile::BakeTransition(TileTerrainType mainType)
{
    int shape = 0;
    for (const CornerLoc corner : AllCorners)
        if (At(corner).TerrainType == TileTerrainType::Ground)
            shape |= BitOf(corner);
    _mainType = mainType;
    _otherType = TileTerrainType::Ground;
    _transitionShape = static_cast<TileTransitionShape>(shape);
    _isValid = true;
}

std::string Tile::ToString() const
{
    std::string text;
    for (const Corner& corner : _corners)
        text += std::string(text.empty() ? "" : ", ") + EnumNameTileTerrainType(corner.TerrainType) +
                (corner.Locked ? " (L)" : "");
    return text + " [" + std::to_string(EncodedTile()) + "]  valid: " + (_isValid ? "true" : "false");
}
} // namespace QvEd
