// Loads all that the game ships. What the build refuses already is not checked again (data/json/RecordNeeds.h).
#include "base/Log.h"
#include "data/ContentFolder.h"
#include "data/maps/SerializedMapData.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

using namespace Data;

namespace
{
using Ids = std::set<std::string>;

template <class T>
Ids KeysOf(const DataGroup<T>& group)
{
    const auto keys = group.AllKeys();
    return {keys.begin(), keys.end()};
}

class Content : public testing::Test
{
protected:
    Content()
    {
        for (const std::string& address : Assets.Locations("JsonMaps")) {
            const auto map = QvEd::ReadMapDocument(Assets.Read(address));
            EXPECT_TRUE(map) << address << ": " << map.Why();
            Maps.emplace(address.substr(address.rfind('/') + 1), *map);
        }
    }

    ContentFolder Assets = ContentFolder::FromEnvironment();
    std::uint64_t LogStart = Log::Position();
    std::unique_ptr<QvDataLibrary> Library = LoadLibrary(Assets);
    std::map<std::string, QvEd::SerializedMapData> Maps;
};
} // namespace

TEST_F(Content, LoadsWithoutAComplaint)
{
    EXPECT_EQ(Log::Since(LogStart).size(), 0u) << Log::Since(LogStart).front().Text;
}

TEST_F(Content, HasWhatTheGameAsksForByName)
{
    EXPECT_TRUE(Library->SlugAgents.TryGet("unit_cat_infantry"));
    EXPECT_TRUE(Library->WorkerAgents.TryGet("flopper"));
    EXPECT_TRUE(Library->Gorvalds.TryGet("gorvald_boots_training"));
    EXPECT_TRUE(Library->Gorvalds.TryGet("gorvald_boots"));
    EXPECT_TRUE(Library->GorvaldAbilities.TryGet("cmda_flame_strike"));
    EXPECT_TRUE(Library->GorvaldAbilities.TryGet("cmda_recall"));
    EXPECT_TRUE(Library->DefenseTowers.TryGet("bldg_basic"));
    EXPECT_TRUE(Library->Levels.TryGet("level_chapter1_stage1"));
    EXPECT_TRUE(Library->Levels.TryGet("level_chapter1_stage9"));
    EXPECT_TRUE(Library->Islands.TryGet("island_interlands"));
    EXPECT_TRUE(Library->WorldCaverns.TryGet("cavern_earth"));
    EXPECT_TRUE(Library->Realms.TryGet("realm_island"));
    EXPECT_TRUE(Library->ItemDropTables.contains("droptable"));
}

// Both are written into the profile under their names: telling the story would win the battle.
TEST_F(Content, NoStoryIsCalledLikeABattle)
{
    for (const std::string& address : Assets.Locations("Stories")) {
        const std::string name = address.substr(address.rfind('/') + 1);
        EXPECT_FALSE(Library->Levels.TryGet(name) || Library->WorldZones.TryGet(name)) << name;
    }
}

TEST_F(Content, DropTablesNameWhatExists)
{
    const std::map<ItemCategoryType, Ids> items = {
        {ItemCategoryType::Unit, KeysOf(Library->SlugAgents)},
        {ItemCategoryType::Gorvald, KeysOf(Library->Gorvalds)},
        {ItemCategoryType::GorvaldAbility, KeysOf(Library->GorvaldAbilities)},
        {ItemCategoryType::Building, KeysOf(Library->DefenseTowers)}};
    for (const auto& [name, table] : Library->ItemDropTables)
        for (const auto& [category, known] : items)
            for (const ItemDropRate& rate : table.GetDropTableItemsForCategory(category))
                EXPECT_TRUE(known.contains(rate.ItemId)) << name << ": " << rate.ItemId;
}

// Computer opponents name places: each must exist on the level's map.
TEST_F(Content, ScriptedTasksFindTheirPlaces)
{
    for (const auto& [key, level] : Library->Levels.AllPairs()) {
        const QvEd::SerializedMapData& map = Maps.at(Text(level->MapId()));
        Ids places;
        for (const auto& waypoint : map.waypoints)
            places.insert(waypoint.PositionId);
        for (const auto& slot : map.slots)
            places.insert(slot.PositionId);
        for (const auto& geyser : map.resourcePatches)
            places.insert(geyser.PositionId);

        const auto recipe = Library->AiRecipes.TryGet(Text(level->AiRecipeId()));
        if (!recipe)
            continue;
        for (const AIScriptableTask* task : Each(recipe->AIScriptableTask())) {
            for (const auto* place : Each(task->WaypointIds()))
                EXPECT_TRUE(places.contains(Text(place))) << key << ": " << Text(place);
            if (task->PositionId())
                EXPECT_TRUE(places.contains(Text(task->PositionId()))) << key << ": " << Text(task->PositionId());
        }
    }
}

TEST_F(Content, EveryMapCanBeFoughtOn)
{
    EXPECT_GE(Maps.size(), 6u);
    for (const auto& [name, map] : Maps) {
        const auto hasNexus = [&map](int team) {
            return std::ranges::find(map.nexii, team, &QvSim::MODNexus::TeamNumber) != map.nexii.end();
        };
        EXPECT_TRUE(hasNexus(1) && hasNexus(2)) << name;
        EXPECT_EQ(std::ssize(map.tiles), map.width * map.depth) << name;
        const std::string text = Assets.Read("JsonMaps/" + name);
        EXPECT_EQ(QvEd::WriteMapDocument(map), text.substr(0, text.find('\n'))) << name;
    }
}
