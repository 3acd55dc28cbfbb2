#include "data/ContentFolder.h"
#include "data/json/JsonRecords.h"
#include "data/json/RecordMatches.h"
#include "data/maps/SerializedMapData.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

using namespace Data;

namespace
{
// A little world in which all goes together.
struct Asset {
    const char *Type, *Address, *Json;
};
constexpr Asset World[] = {
    {"LevelSetupData", "Levels/level",
     R"({"LevelId": "level", "MapId": "map", "EnvId": "env", "AiLoadoutId": "team", "AiRecipeId": "mind"})"},
    {"LoadoutRecipeData", "LoadoutRecipes/team", R"({"Units": [{"ResId": "slug", "Level": 5}]})"},
    {"UnitAgentData", "SlugAgents/slug", R"({"TowerData": {}, "Stats": [{"Level": 1}, {"Level": 5}]})"},
    {"AiRecipeData", "AiRecipes/mind",
     R"({"AIScriptableTask": [{"TaskParameters": ["slug"], "WaypointIds": ["way"], "PositionId": "Slot"},
                              {"Task": "DisplayDialogue", "TaskParameters": ["hello"]}]})"},
    {"ArenaEnvironmentData", "ArenaEnvironments/env",
     R"({"Name": "", "TileFolder": "", "GroundTiles": [], "PathTiles": [], "PitTiles": [], "CliffTiles": [],
         "PropTemplates": [{"Name": "bush", "Picture": ""}, {"Name": "rock", "Picture": ""}]})"},
    {"WorldCavernData", "WorldCaverns/cavern", R"({"ZoneIds": ["zone_a", "story"]})"},
    {"WorldZoneData", "WorldZones/zone_a",
     R"({"ZoneId": "zone_a", "CavernId": "cavern", "Enabled": true, "EnvId": "env", "Encounters": [{"MapId": "map"}]})"},
    {"RealmData", "Realms/realm", R"({"IslandIds": ["island_b"]})"},
    {"IslandData", "Islands/island_b", R"({"IslandId": "island_b", "LevelIds": ["level"]})"},
    {"PlaceData", "CavernHubs/realm",
     R"({"Ground": [], "Seats": [], "Objects": [{"Name": "zone_a"}, {"Name": "islet_b"}, {"Name": "x", "Story": "story"}]})"},
};

std::vector<Mismatch> FindWith(const std::string& address, const std::string& from, const std::string& to)
{
    JsonRecords records(ContentFolder::FromEnvironment().SchemaFolder());
    QvEd::SerializedMapData map{.version = 1, .width = 1, .depth = 1, .tiles = {0}};
    map.slots = {{{0, 0}, 0, "slot", false, false, 0}};
    map.waypoints = {{{0, 0}, 0, "way"}};
    map.props = {{{0, 0}, 1, 0, 0}};
    std::map<std::string, Bytes> assets = {{"JsonMaps/map", QvEd::WriteMapDocument(map)}};
    for (const Asset& asset : World) {
        std::string json = asset.Json;
        if (asset.Address == address)
            json.replace(json.find(from), from.size(), to);
        assets[asset.Address] = json.empty() ? Bytes() : records.Compile(asset.Type, json, asset.Address);
    }
    return FindMismatches(assets);
}
} // namespace

TEST(RecordMatches, TellWhatDoesNotGoTogether)
{
    EXPECT_TRUE(FindWith("", "", "").empty());
    for (const Asset& unread : World) // is no fault of others
        EXPECT_TRUE(FindWith(unread.Address, unread.Json, "").empty()) << unread.Address;
    struct Case {
        const char *Address, *From, *To; // a change
        const char *Blamed, *Why;
    };
    for (const auto& [address, from, to, blamed, why] :
         {Case{"AiRecipes/mind", "\"way\"", "\"wy\"", "Levels/level", "sends slugs to \"wy\""},
          Case{"AiRecipes/mind", "Slot", "way", "Levels/level", "waits for what happens at \"way\""},
          Case{"LoadoutRecipes/team", "\"slug\"", "\"snail\"", "Levels/level", "sends slug (TaskParameters)"},
          Case{"LoadoutRecipes/team", "5", "6", "LoadoutRecipes/team",
               "slug has Level 6, but its Stats end at Level 5"},
          Case{"ArenaEnvironments/env", R"(, {"Name": "rock", "Picture": ""})", "", "Levels/level", "PropSlotIndex 1"},
          Case{"WorldCaverns/cavern", "\"zone_a\",", "", "WorldZones/zone_a", "cavern doesn't name it"},
          Case{"WorldZones/zone_a", "true", "false", "WorldZones/zone_a", "Enabled is not true"},
          Case{"CavernHubs/realm", "zone_a", "zone_b", "CavernHubs/realm", "nobody could go to zone_a"},
          Case{"CavernHubs/realm", "islet_b", "islet", "CavernHubs/realm", "nobody could go to islet_b"},
          Case{"CavernHubs/realm", "\"story\"", "\"tale\"", "CavernHubs/realm", "no object tells the Story story"},
          Case{"Islands/island_b", "\"level\"", "", "Levels/level", "no island names it"},
          Case{"Islands/island_b", "\"level\"]", "\"level\"], \"RequiredIslands\": [\"island_b\"]", "Islands/island_b",
               "lead back to it"},
          Case{"WorldZones/zone_a", "true",
               "true, \"DialogueOnEnteringId\": \"tale\", \"DialogueOnCombatEndId\": \"tale\"", "WorldZones/zone_a",
               "tells the story tale, too"},
          Case{"Realms/realm", "island_b", "island_c", "Islands/island_b", "no realm names it"}}) {
        const std::vector<Mismatch> found = FindWith(address, from, to);
        ASSERT_FALSE(found.empty()) << to;
        EXPECT_EQ(found.front().Address, blamed) << to;
        EXPECT_NE(found.front().Why.find(why), std::string::npos) << found.front().Why;
    }
}
