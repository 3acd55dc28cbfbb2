#include "base/Log.h"
#include "base/TestFolder.h"
#include "data/maps/EdMap.h"
#include "data/maps/MapFiles.h"
#include "data/maps/SerializedMapData.h"
#include "data/maps/UnreachablePlaces.h"

#include <gtest/gtest.h>

using namespace QvEd;

namespace
{
TileMap Ground(int width, int depth)
{
    TileMap map;
    map.SetSize(width, depth, TileTerrainType::Ground);
    return map;
}

std::string Document(int width, int depth, const std::string& more)
{
    return "{\"version\":1,\"width\":" + std::to_string(width) + ",\"depth\":" + std::to_string(depth) + more + "}";
}
} // namespace

TEST(TileMap, BlendsTheTilesAroundAPaintedOne)
{
    TileMap map = Ground(5, 5);
    std::map<std::pair<int, int>, std::uint16_t> told;
    map.OnTileChanged.Subscribe([&](TileCoord coord, std::uint16_t tile) {
        EXPECT_TRUE(told.try_emplace({coord.X, coord.Z}, tile).second) << "told twice";
    });
    map.SetTileSolid({2, 2}, TileTerrainType::Pit);

    // Rows from the top, as one sees them: the digits of a blend are the corners that stay ground.
    const std::uint16_t blend = 256 + 32;
    const std::uint16_t rows[3][3] = {{blend + 0b1110, blend + 0b1100, blend + 0b1101},
                                      {blend + 0b1010, 256, blend + 0b0101},
                                      {blend + 0b1011, blend + 0b0011, blend + 0b0111}};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const TileCoord coord(1 + column, 3 - row);
            EXPECT_EQ(map.GetTile(coord), rows[row][column]) << coord.X << ", " << coord.Z;
            EXPECT_EQ(told.at({coord.X, coord.Z}), rows[row][column]);
        }
    EXPECT_EQ(told.size(), 9u);
    EXPECT_EQ(map.GetTile({0, 2}), 512);
}

TEST(TileMap, ThePaintedTerrainWinsOverItsSurroundings)
{
    TileMap map = Ground(7, 3);
    map.SetTileSolid({1, 1}, TileTerrainType::Pit);
    map.SetTileSolid({3, 1}, TileTerrainType::Cliff);
    EXPECT_EQ(map.GetTile({3, 1}), 6 << 8);
    EXPECT_EQ(map.GetTile({2, 1}), 1578); // cliff, ground on its left
    EXPECT_EQ(map.GetTile({1, 1}), 293);  // the pit gave way on its right

    map.SetTileSolid({0, 0}, TileTerrainType::Path);
    map.SetTileSolid({6, 2}, TileTerrainType::Path);
    map.SetTileSolid({7, 2}, TileTerrainType::Path); // outside
    EXPECT_EQ(map.TryGetTile({3, 1}), 6 << 8);
    EXPECT_EQ(map.TryGetTileIndex(1, 2), 15);
    for (const TileCoord outside : {TileCoord(-1, 0), {7, 0}, {0, 3}}) {
        EXPECT_EQ(map.GetTile(outside), 0);
        EXPECT_FALSE(map.TryGetTile(outside));
        EXPECT_EQ(map.TileCoordToIndex(outside), -1);
    }
    for (const Tile& tile : map.RawTiles())
        EXPECT_TRUE(tile.IsValid()) << tile.ToString();
}

TEST(Tile, BecomesABlendAroundItsLockedCorner)
{
    Tile tile(TileTerrainType::Path);
    tile.SetCorner(CornerLoc::TopRight, TileTerrainType::Pit, true);
    tile.SetCorner(CornerLoc::TopRight, TileTerrainType::Cliff, true); // locked
    EXPECT_FALSE(tile.IsValid());
    EXPECT_EQ(tile.EncodedTile(), 5 << 8) << "the last valid form";
    tile.Rectify();
    EXPECT_EQ(tile.ToString(), "Ground, Pit (L), Ground, Ground [299]  valid: true");
}

TEST(MapDocument, IsWrittenAsReadToTheByte)
{
    EdMap map;
    map.Tiles.SetSize(2, 1, TileTerrainType::Ground);
    map.Objects.Create(QvSim::MODNexus({0, 0}, 1, QvSim::NexusResourcePatchLocation::DownLeft));
    EXPECT_EQ(
        WriteMapDocument(map.Document()),
        R"({"version":1,"width":2,"depth":1,"nexii":[{"TileX":0,"TileZ":0,"TeamNumber":1,"NexusResourcePatchLocation":1}],)"
        R"("slots":[],"resourcePatches":[],"gorvaldAreas":[],"props":[],"waypoints":[],"tiles":[512,512]})");

    map.Tiles.SetTileSolid({1, 0}, TileTerrainType::Cliff);
    map.Objects.Create(QvSim::MODBuildSlot({1, 0}, 2, "slot \"one\" ä", true, false, 2));
    map.Objects.Create(QvSim::MODResourceGeyser({1, 0}, 2, "", QvSim::ResourcePatchAmount::Large, true));
    map.Objects.Create(QvSim::MODProp({-3, 7}, 4, 0.1f, 512));
    map.Objects.Create(QvSim::MODWaypoint({0, 0}, 0, "way"));
    map.Objects.Create(QvSim::MODGorvaldArea({0, 0}, 1));
    const std::string json = WriteMapDocument(map.Document());
    const auto read = ReadMapDocument(json);
    ASSERT_TRUE(read) << read.Why();
    EdMap other;
    other.Show(*read);
    EXPECT_EQ(WriteMapDocument(other.Document()), json);
    EXPECT_TRUE(other.Objects.ResourcePatches().All().front()->Data.LockedToTeam);
}

TEST(MapDocument, RefusesWhatIsNoMap)
{
    EdMap map;
    map.Show(*ReadMapDocument(Document(2, 2, ",\"tiles\":[256]")));
    EXPECT_EQ(map.Tiles.EncodedTiles(), (std::vector<std::uint16_t>{256, 512, 512, 512})) << "the rest is ground";
    EXPECT_TRUE(ReadMapDocument(Document(2, 2, ",\"tiles\":[512],\"new\":{\"a\":[1]}"))) << "unknown keys";
    for (const std::string& json :
         {std::string(), std::string("[]"), Document(2, 2, ""), Document(2, 2, ",\"tiles\":[]"),
          Document(1, 1, ",\"tiles\":[512,512]"), Document(0, 5, ",\"tiles\":[512]"),
          Document(-1, -1, ",\"tiles\":[512]"), Document(129, 1, ",\"tiles\":[512]"),
          Document(1, 2000000000, ",\"tiles\":[512]"), Document(1, 1, ",\"tiles\":[70000]"),
          Document(1, 1, ",\"tiles\":[512],\"slots\":[7]"),
          Document(1, 1, ",\"tiles\":[512],\"slots\":[{\"TileX\":1}]"),
          Document(1, 1, ",\"tiles\":[512],\"nexii\":[{\"TileZ\":-1}]"),
          Document(1, 1, ",\"tiles\":[512]").substr(0, 40)})
        EXPECT_FALSE(ReadMapDocument(json)) << json;

    const std::uint64_t log = Log::Position();
    EXPECT_TRUE(ReadMapDocument("{\"width\":1,\"depth\":1,\"tiles\":[512]}"));
    EXPECT_EQ(Log::Since(log).at(0).Text, "Map data is version 0; current version is 1");
}

TEST(MapObjectManager, RemovesFromATileOneOfEachKind)
{
    MapObjectManager objects;
    std::vector<std::string> removed;
    objects.OnRemoved.Subscribe([&](MapObjectBase& object) { removed.push_back(object.ObjectName()); });
    const TileCoord tile(3, 4);
    MapObjectBase& first = objects.Create(QvSim::MODBuildSlot(tile, 1, "first", false, false, 0));
    objects.Create(QvSim::MODBuildSlot(tile, 1, "second", false, false, 0));
    objects.Create(QvSim::MODProp(tile, 0, 0, 512));
    objects.Create(QvSim::MODWaypoint(tile, 0, "way"));

    EXPECT_EQ(objects.TryGetObjectAt(tile), &first);
    objects.RemoveAt(tile);
    EXPECT_EQ(removed, (std::vector<std::string>{"Build Slot", "Prop", "Waypoint"}));
    EXPECT_EQ(objects.AllBaseObjects(), std::vector{&first});
    objects.ClearAll();
    EXPECT_FALSE(objects.ContainsObjectAt(tile));
}

TEST(MapObjectManager, RestoresOnlyWhatHasChanged)
{
    MapObjectManager objects;
    const MapObjectBase& kept = objects.Create(QvSim::MODWaypoint({1, 1}, 0, "kept"));
    auto& changed = objects.Create(QvSim::MODWaypoint({2, 2}, 0, "before"));
    objects.Create(QvSim::MODProp({3, 3}, 0, 0, 512));
    const AllMapObjects records = objects.Records();
    changed.Data.PositionId = "after";
    objects.RemoveAt({3, 3});
    objects.Create(QvSim::MODNexus({4, 4}, 1, {}));

    std::vector<std::string> told;
    objects.OnCreated.Subscribe(
        [&](MapObjectBase& object) { told.push_back(std::string("+ ") + object.ObjectName()); });
    objects.OnRemoved.Subscribe(
        [&](MapObjectBase& object) { told.push_back(std::string("- ") + object.ObjectName()); });
    objects.Restore(records);
    EXPECT_EQ(objects.Records(), records);
    EXPECT_EQ(objects.TryGetObjectAt({1, 1}), &kept);
    EXPECT_EQ(told, (std::vector<std::string>{"- Nexus", "+ Prop", "+ Waypoint", "- Waypoint"}));
}

TEST(MapFiles, StayInTheirFolder)
{
    const NewPlayerFolder folder;
    EXPECT_TRUE(MapFiles::List().empty());

    const std::string maps = folder + "/data_game_content/maps/";
    for (const auto& [name, file] : {std::pair("pond", "map_pond.json"), {"map_a.json", "map_a.json"}})
        EXPECT_EQ(*MapFiles::PathFor(name), maps + file);
    for (const char* name : {"", "..", "../save", "a/b", "a\\b", "/etc/map_x", "a\nb"})
        EXPECT_FALSE(MapFiles::PathFor(name)) << name;

    for (const char* file : {"map_b.JSON", "map_a.json", "notes.json", "map_c.txt", "map_"})
        EXPECT_TRUE(Files::Write(maps + file, "{}"));
    EXPECT_EQ(MapFiles::List(), (std::vector{maps + "map_a.json", maps + "map_b.JSON"}));
}

TEST(UnreachablePlaces, AreThoseWhereNoSlugComes)
{
    // "#" is path. Nexuses stand in the corners of the way; an island of path lies apart.
    const std::vector<std::string> rows = {
        "##########", //
        "..........", //
        "..........", //
        "..........", //
        ".......##.",
    };
    SerializedMapData map{.version = 1, .width = 10, .depth = 5};
    for (const std::string& row : rows)
        for (const char tile : row)
            map.tiles.push_back(QvSim::TileTypeEncoder::Encode(
                tile == '#' ? TileTerrainType::Path : TileTerrainType::Ground, {}, TileTransitionShape::None));
    map.nexii.resize(2);
    const auto isFine = [&map] { return QvSim::FindUnreachablePlaces(map).empty(); };

    struct Case {
        TileCoord Coord;
        bool NexusIsFine, SlotIsFine, GeyserIsFine;
    };
    for (const auto& [coord, nexusIsFine, slotIsFine, geyserIsFine] :
         {Case{{3, 0}, true, true, true}, Case{{3, 1}, true, true, true}, Case{{3, 2}, false, false, false},
          Case{{8, 3}, false, false, false}, Case{{9, 4}, false, false, false}}) {
        map.nexii[1].SetCoord(coord);
        EXPECT_EQ(isFine(), nexusIsFine) << coord.X << ", " << coord.Z;
        map.nexii[1].SetCoord({9, 0});
        for (const bool isOwned : {false, true}) {
            map.slots = {QvSim::MODBuildSlot(coord, isOwned, "", isOwned, false, 0)};
            EXPECT_EQ(isFine(), slotIsFine) << coord.X << ", " << coord.Z;
            map.slots = {};
            map.resourcePatches = {QvSim::MODResourceGeyser(coord, isOwned, "", {}, false)};
            EXPECT_EQ(isFine(), geyserIsFine) << coord.X << ", " << coord.Z;
            map.resourcePatches = {};
        }
    }
    map.tiles.clear();
    EXPECT_EQ(QvSim::FindUnreachablePlaces(map).size(), 2u) << "without any path";
}
