#include "data/maps/TileMap.h"

#include "base/Log.h"
#include "base/Text.h"

#include <algorithm>

namespace QvEd
{
namespace
{
struct SharedCorner {
    int X; // the tile, seen from the one in question
    int Z;
    CornerLoc Corner;
};

// Up to four tiles meet in a corner. For each corner of a tile: the other three, and which of their corners it is.
constexpr SharedCorner SharedCorners[4][3] = {
    {{-1, 0, CornerLoc::TopRight}, {-1, 1, CornerLoc::BottomRight}, {0, 1, CornerLoc::BottomLeft}},
    {{0, 1, CornerLoc::BottomRight}, {1, 1, CornerLoc::BottomLeft}, {1, 0, CornerLoc::TopLeft}},
    {{-1, 0, CornerLoc::BottomRight}, {-1, -1, CornerLoc::TopRight}, {0, -1, CornerLoc::TopLeft}},
    {{0, -1, CornerLoc::TopRight}, {1, -1, CornerLoc::TopLeft}, {1, 0, CornerLoc::BottomLeft}},
};

TileCoord Beside(TileCoord coord, int x, int z)
{
    return {coord.X + x, coord.Z + z};
}
} // namespace

void TileMap::SetSize(int width, int depth, TileTerrainType fill)
{
    _width = width;
    _depth = depth;
    _tiles.assign(static_cast<std::size_t>(width) * static_cast<std::size_t>(depth), Tile(fill));
}

void TileMap::Load(int width, int depth, std::span<const std::uint16_t> encodedTiles)
{
    SetSize(width, depth, TileTerrainType::Ground);
    for (std::size_t i = 0; i < std::min(encodedTiles.size(), _tiles.size()); ++i)
        _tiles[i].Set(encodedTiles[i]);
}

std::optional<int> TileMap::TryGetTileIndex(int x, int z) const
{
    return IsSafeCoord(x, z) ? std::optional(TileCoordToIndexUnsafe(x, z)) : std::nullopt;
}

std::optional<std::uint16_t> TileMap::TryGetTile(TileCoord coord) const
{
    const std::optional<int> index = TryGetTileIndex(coord);
    return index ? std::optional(_tiles[static_cast<std::size_t>(*index)].EncodedTile()) : std::nullopt;
}

Tile* TileMap::Find(TileCoord coord)
{
    const std::optional<int> index = TryGetTileIndex(coord);
    return index ? &_tiles[static_cast<std::size_t>(*index)] : nullptr;
}

void TileMap::SetTileSolid(TileCoord coord, TileTerrainType terrain)
{
    if (!IsSafeCoord(coord))
        return;
    for (const CornerLoc corner : AllCorners)
        SetSharedCorner(coord, corner, terrain);
    BlendNeighbours(coord);
    PublishChanges();
}

std::vector<std::uint16_t> TileMap::EncodedTiles() const
{
    std::vector<std::uint16_t> encoded;
    encoded.reserve(_tiles.size());
    for (const Tile& tile : _tiles)
        encoded.push_back(tile.EncodedTile());
    return encoded;
}

void TileMap::Restore(std::span<const std::uint16_t> encodedTiles)
{
    const std::vector<std::uint16_t> before = EncodedTiles();
    Load(_width, _depth, encodedTiles);
    for (int z = 0, i = 0; z < _depth; ++z)
        for (int x = 0; x < _width; ++x, ++i)
            if (const std::uint16_t tile = GetTile(x, z); tile != before[static_cast<std::size_t>(i)])
                OnTileChanged.Publish({x, z}, tile);
}

void TileMap::BlendNeighbours(TileCoord painted)
{
    for (int z = -1; z <= 1; ++z)
        for (int x = -1; x <= 1; ++x) {
            const TileCoord coord = Beside(painted, x, z);
            Tile* tile = Find(coord);
            if (!tile || coord == painted || tile->IsValid())
                continue;
            for (const CornerLoc corner : AllCorners)
                if (!tile->IsCornerLocked(corner))
                    SetSharedCorner(coord, corner, TileTerrainType::Ground);
        }
}

void TileMap::SetSharedCorner(TileCoord coord, CornerLoc corner, TileTerrainType terrain)
{
    SetCorner(coord, corner, terrain);
    for (const SharedCorner& shared : SharedCorners[static_cast<std::size_t>(corner)])
        SetCorner(Beside(coord, shared.X, shared.Z), shared.Corner, terrain);
}

// Every write locks the corner for the rest of the stroke: what is painted first stays.
void TileMap::SetCorner(TileCoord coord, CornerLoc corner, TileTerrainType terrain)
{
    Tile* tile = Find(coord);
    if (!tile)
        return;
    tile->SetCorner(corner, terrain, true);
    if (std::ranges::find(_changed, coord) == _changed.end())
        _changed.push_back(coord);
}

void TileMap::PublishChanges()
{
    for (const TileCoord coord : std::exchange(_changed, {})) {
        Tile* tile = Find(coord);
        if (!tile)
            continue;
        if (!tile->IsValid())
            Log::Warning(Format("Tile is invalid: {0}, {1}", coord.X, coord.Z));
        tile->UnlockAllCorners();
        OnTileChanged.Publish(coord, tile->EncodedTile());
    }
}
} // namespace QvEd
