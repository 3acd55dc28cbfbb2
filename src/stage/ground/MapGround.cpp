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

constexpr float LandAround = 1.5f; // of the map, in tiles; from there it fades,
constexpr float LengthOfFade = 9;  // and here it has

// A frame of land around a map of that size, which begins at the origin.
Mesh LandAroundMap(Vector2 size, const Color& land, const Color& sky)
{
    struct Edge {
        float Distance;
        Color Color;
    };
    Mesh frame{{}, {{}}};
    for (const Edge& edge : {Edge{0, land}, Edge{LandAround, land}, Edge{LandAround + LengthOfFade, sky}}) {
        const float low = -edge.Distance;
        const Vector2 high = size + Vector2{edge.Distance, edge.Distance};
        for (const Vector2& corner : {Vector2{low, low}, Vector2{high.X, low}, high, Vector2{low, high.Y}})
            frame.Vertices.push_back({Vector3::OnGround(corner), {}, edge.Color});
    }
    for (const int inner : {0, 4}) // the first corner of an edge; that of the next one is four later
        for (int side = 0; side < 4; ++side) {
            const int next = (side + 1) % 4;
            for (const int corner : {side, next, next + 4, side, next + 4, side + 4})
                frame.Parts[0].push_back(inner + corner);
        }
    return frame;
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

void MapGround::ConfigureBorder(const Data::ArenaEnvironmentData& environment)
{
    const Color land = Color::Hex(environment.BorderColor());
    const Color sky = Color::Hex(environment.SkyColor().value_or(environment.BorderColor()));
    Object().Services().Get<Camera>().Background = sky;
    if (_border)
        _border->Destroy();
    _border = Object().AddChild("Land Around");
    const Vector2 size{float(_tiles.Width), float(_tiles.Depth)};
    _border
        ->Add<MeshRenderer>(std::make_shared<const Mesh>(LandAroundMap(size, land, sky)),
                            std::vector{std::make_shared<Material>()})
        .Order = -1;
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
