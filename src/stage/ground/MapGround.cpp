#include "stage/ground/MapGround.h"

#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "stage/ground/TileHelper.h"

namespace
{
constexpr int CellSize = 16;
constexpr int MostCellsAtOnce = 8; // all of a battle's map; a larger one, as designers make them, comes bit by bit

// The same tile always looks the same. The battle's own numbers stay untouched: looks never change a battle.
float NumberOf(int x, int z)
{
    std::uint32_t hash = std::uint32_t(x) * 0x9e3779b1u ^ std::uint32_t(z) * 0x85ebca77u;
    hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
    return float((hash ^ hash >> 13) & 0xffff) / 0x10000;
}
} // namespace

void MapGround::Lay(Tiles tiles, const Data::ArenaEnvironmentData& environment)
{
    for (const auto& [place, cell] : _cells)
        if (cell)
            cell->Destroy();
    _cells.clear();
    _tiles = std::move(tiles);
    _looks = std::make_unique<ArenaTileFactory>(Object().Services().Get<Assets>(), environment);
    Object().Services().Get<Camera>().Background = _looks->Beyond;
    for (int column = 0; column * CellSize < _tiles.Width; ++column)
        for (int row = 0; row * CellSize < _tiles.Depth; ++row)
            _cells[{column, row}] = nullptr;
    BuildMissingCells();
}

void MapGround::Redraw(int x, int z)
{
    SceneObject*& cell = _cells.at({x / CellSize, z / CellSize});
    if (SceneObject* old = std::exchange(cell, nullptr))
        old->Destroy();
}

void MapGround::BuildMissingCells()
{
    int left = MostCellsAtOnce;
    for (const auto& [place, cell] : _cells)
        if (!cell && left-- > 0)
            BuildCell(place.first, place.second);
}

// Tiles of one look become one mesh, so that the ground is a few calls of the renderer.
void MapGround::BuildCell(int column, int row)
{
    static const Mesh tileMesh = Mesh::Tile();
    struct Batch {
        MaterialPtr Look;
        std::vector<Mesh::Piece> Tiles;
    };
    std::vector<Batch> batches;
    for (int x = column * CellSize; x < std::min((column + 1) * CellSize, _tiles.Width); ++x)
        for (int z = row * CellSize; z < std::min((row + 1) * CellSize, _tiles.Depth); ++z) {
            const std::optional<RotatedTileConfig> tile = _looks->CreateTile(_tiles.At(x, z), NumberOf(x, z));
            if (!tile)
                continue;
            auto batch = std::ranges::find(batches, tile->Tile, &Batch::Look);
            if (batch == batches.end())
                batch = batches.insert(batch, {tile->Tile, {}});
            batch->Tiles.push_back(
                {&tileMesh, 0,
                 Matrix4::Placement(TileHelper::CenterOfTile({x, z}), Quaternion::Euler(0, tile->RotationY, 0))});
        }
    SceneObject& cell = Object().AddChild("cell_" + std::to_string(column) + "_" + std::to_string(row));
    for (const Batch& batch : batches)
        cell.Add<MeshRenderer>(std::make_shared<const Mesh>(Mesh::Merge(batch.Tiles)), std::vector{batch.Look});
    _cells[{column, row}] = &cell;
}
