#include "stage/ground/ArenaMapArt.h"

#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "sim/maps/MapData.h"
#include "stage/ground/ArenaPropManager.h"
#include "stage/ground/ArenaTileFactory.h"

namespace
{
constexpr int CellSize = 16; // tiles to a side of what is drawn as one

// The same tile always looks the same. The battle's own numbers stay untouched: looks never change a battle.
float NumberOf(int x, int z)
{
    std::uint32_t hash = std::uint32_t(x) * 0x9e3779b1u ^ std::uint32_t(z) * 0x85ebca77u;
    hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
    return float((hash ^ hash >> 13) & 0xffff) / 0x10000;
}

// Tiles of one look become one mesh, so that the ground is a few calls of the renderer.
void BuildCell(SceneObject& ground, const QvSim::MapData& map, const ArenaTileFactory& tiles, int left, int front)
{
    static const Mesh tileMesh = Mesh::Tile();
    struct Batch {
        MaterialPtr Look;
        std::vector<Mesh::Piece> Tiles;
    };
    std::vector<Batch> batches;
    for (int x = left; x < std::min(left + CellSize, map.Width()); ++x)
        for (int z = front; z < std::min(front + CellSize, map.Depth()); ++z) {
            const std::optional<RotatedTileConfig> tile = tiles.CreateTile(map.GetTile(x, z), NumberOf(x, z));
            if (!tile)
                continue;
            auto batch = std::ranges::find(batches, tile->Tile, &Batch::Look);
            if (batch == batches.end())
                batch = batches.insert(batch, {tile->Tile, {}});
            batch->Tiles.push_back(
                {&tileMesh, 0,
                 Matrix4::Placement({float(x) + 0.5f, 0, float(z) + 0.5f}, Quaternion::Euler(0, tile->RotationY, 0))});
        }
    SceneObject& cell =
        ground.AddChild("cell_" + std::to_string(left / CellSize) + "_" + std::to_string(front / CellSize));
    for (const Batch& batch : batches)
        cell.Add<MeshRenderer>(std::make_shared<const Mesh>(Mesh::Merge(batch.Tiles)), std::vector{batch.Look});
}
} // namespace

void BuildMapArt(SceneObject& arena, const QvSim::MapData& map, const std::string& environmentId)
{
    const ArenaTileFactory tiles(arena.Services().Get<Assets>(), environmentId);
    arena.Services().Get<Camera>().Background = tiles.Beyond;
    SceneObject& ground = arena.AddChild("map_art_batched");
    for (int x = 0; x < map.Width(); x += CellSize)
        for (int z = 0; z < map.Depth(); z += CellSize)
            BuildCell(ground, map, tiles, x, z);
    arena.AddChild("Props").Add<ArenaPropManager>().PlaceAll(map, environmentId);
}
