#include "stage/ground/MapGround.h"

#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "schema/places_generated.h"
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

constexpr float LengthOfFade = 10; // of the land around the map, in tiles

// Where pieces of the land meet on one side: at the map's edges, and between its cells.
std::vector<float> EdgesAlong(int length)
{
    std::vector<float> edges{-LengthOfFade};
    for (int cell = 0; cell < length; cell += CellSize)
        edges.push_back(float(cell));
    edges.push_back(float(length));
    edges.push_back(float(length) + LengthOfFade);
    return edges;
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
    ConfigureBorder(environment);
    for (int column = 0; column * CellSize < _tiles.Width; ++column)
        for (int row = 0; row * CellSize < _tiles.Depth; ++row)
            _cells[{column, row}] = nullptr;
    BuildMissingCells();
}

// In pieces: one that reaches behind the camera isn't drawn, and must be none that is seen.
void MapGround::ConfigureBorder(const Data::ArenaEnvironmentData& environment)
{
    const Color land = Color::Hex(environment.BorderColor());
    const Color sky = Color::Hex(environment.SkyColor().value_or(environment.BorderColor()));
    Object().Services().Get<Camera>().Background = sky;
    if (_border)
        _border->Destroy();
    _border = Object().AddChild("Land Around");

    const std::vector<float> xs = EdgesAlong(_tiles.Width), zs = EdgesAlong(_tiles.Depth);
    const auto corner = [&](std::size_t x, std::size_t z) {
        const bool isOnMap = x > 0 && x + 1 < xs.size() && z > 0 && z + 1 < zs.size();
        return MeshVertex{{xs[x], 0, zs[z]}, {}, isOnMap ? land : sky};
    };
    const std::vector plain{std::make_shared<Material>()};
    for (std::size_t x = 0; x + 1 < xs.size(); ++x)
        for (std::size_t z = 0; z + 1 < zs.size(); ++z) {
            if (x > 0 && x + 2 < xs.size() && z > 0 && z + 2 < zs.size())
                continue;                                 // the map itself
            const bool leansRight = (x == 0) == (z == 0); // so that it fades alike around a corner
            const Mesh piece{{corner(x, z), corner(x + 1, z), corner(x + 1, z + 1), corner(x, z + 1)},
                             {leansRight ? std::vector{0, 1, 2, 0, 2, 3} : std::vector{0, 1, 3, 1, 2, 3}}};
            _border->Add<MeshRenderer>(std::make_shared<const Mesh>(piece), plain).Order = -1;
        }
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
