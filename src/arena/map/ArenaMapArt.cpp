/*
 * Builds the visible ground and the props of a map as children of the arena object. Each tile
 * value is turned into a picture name and a turn, and tiles with the same picture are gathered.
 * Each group then becomes one merged mesh with one material, and props become single sprites.
 */
#include "arena/map/ArenaMapArt.h"

#include "data/maps/TileTypeEncoder.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "sim/maps/MapData.h"

#include <array>
#include <map>

namespace
{
struct Look {
    std::string Picture;
    float Turn = 0;
};

// The high byte is the terrain and the low four bits are the seam, with 15 treated like 0, a tile
// without one. 0x0503 is type 5 with shape 3 and gives "path_0011" unturned.
Look LookOf(std::uint16_t tile, int x, int z)
{
    const int type = tile >> 8, shape = (tile & 15) == 15 ? 0 : tile & 15;
    const char* terrain = type == 1 ? "pit" : type == 5 ? "path" : type == 6 ? "cliff" : "ground";
    // The variant comes from the place alone, so a map looks the same each time: (0, 0) gives
    // "_1", and (1, 1) gives 21, which is odd, so "_2".
    if (shape == 0 || type == 2)
        return {std::string(terrain) + "_" + std::to_string((x * 7 + z * 13 + x * z) % 2 + 1)};
    struct Seam {
        const char* Name;
        float Turn;
    };
    // Indexed by shape; four pictures and their turns serve all fourteen seams. Shape 5 is "0011"
    // turned by 270.
    constexpr std::array<Seam, 15> seams{{{"", 0}, {"0001", 0}, {"0001", 90}, {"0011", 0}, {"0001", 270}, {"0011", 270},
                                          {"0110", 0}, {"0111", 0}, {"0001", 180}, {"0110", 90}, {"0011", 90},
                                          {"0111", 90}, {"0011", 180}, {"0111", 270}, {"0111", 180}}};
    const Seam& seam = seams[static_cast<std::size_t>(shape)];
    return {std::string(terrain) + "_" + seam.Name, seam.Turn};
}
} // namespace

void BuildMapArt(SceneObject& arena, const QvSim::MapData& map, const std::string& envId)
{
    Assets& assets = arena.Services().Get<Assets>();
    // "env_frost" becomes "frost". Without an underscore, npos + 1 wraps to 0 and the whole id is
    // kept.
    const std::string land = envId.substr(envId.find('_') + 1);
    const Mesh tile = Mesh::Tile();
    std::map<std::string, std::vector<Mesh::Piece>> pieces;
    for (int x = 0; x < map.Width(); x++)
        for (int z = 0; z < map.Depth(); z++) {
            const Look look = LookOf(map.GetTile(x, z), x, z);
            // The pieces point to the one local tile mesh, so it has to live until they are merged
            // below.
            pieces[look.Picture].push_back(
                {&tile, 0,
                 Matrix4::Placement({float(x) + 0.5f, 0, float(z) + 0.5f}, Quaternion::Euler(0, look.Turn, 0))});
        }
    SceneObject& ground = arena.AddChild("map_art");
    for (const auto& [name, tiles] : pieces) {
        auto material = std::make_shared<Material>(name, assets.Get<Picture>("Pictures/tiles/" + land + "/" + name));
        ground.Add<MeshRenderer>(std::make_shared<const Mesh>(Mesh::Merge(tiles)), std::vector<MaterialPtr>{material});
    }
    const std::array<const char*, 8> props{"bush", "rock", "mushrooms", "crystal", "flowers", "stump", "tree", "pebbles"};
    for (const QvSim::MODProp& prop : map.AllProps()) {
        SceneObject& object = arena.AddChild("Prop");
        object.SetPosition({float(prop.TileX) + 0.5f, 0, float(prop.TileZ) + 0.5f});
        // The remainder keeps the index inside the list: slot 10 shows "mushrooms".
        const char* name = props[static_cast<std::size_t>(prop.PropSlotIndex) % props.size()];
        object.Add<SpriteRenderer>(assets.Get<Picture>("Pictures/props/" + land + "/" + name), 1.4f);
    }
}
