// Loads all that the game ships and checks what one record says of another.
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
concept IsTable = requires { T::Traits::fields_number; };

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
        for (const std::string& address : Assets.Locations("ArenaEnvironments"))
            References["EnvId"].insert(address.substr(address.rfind('/') + 1));
    }

    // Names the record for which something is wrong.
    void Complain(const std::string& problem) { Problems.push_back(_record + ": " + problem); }

    void ExpectKnown(const std::string& id, const Ids& known, const std::string& field)
    {
        if (!id.empty() && !known.contains(id))
            Complain(field + " names " + id + ", which does not exist");
    }

    template <class T>
    void CheckGroup(const DataGroup<T>& group)
    {
        for (const auto& [key, record] : group.AllPairs()) {
            _record = key;
            CheckTable(*record);
        }
    }

    template <class T>
    void CheckTable(const T& table)
    {
        if constexpr (std::same_as<T, RewardRecipeData>)
            ExpectKnown(Text(table.ResId()), Items.at(table.Category()), "a reward");
        if constexpr (std::same_as<T, AIScriptableTask>)
            if (table.Task() == AITask::DisplayDialogue)
                ExpectKnown(Text(table.TaskParameters()->Get(0)), References["a task"], "DisplayDialogue");
        if constexpr (std::same_as<T, EffectDispenserData>)
            if (!table.Targets())
                Complain("a dispenser has no Targets");
        if constexpr (T::Traits::fields_number > 0)
            [&]<std::size_t... Index>(std::index_sequence<Index...>) {
                (CheckField(T::Traits::field_names[Index], table.template get_field<Index>()), ...);
            }(std::make_index_sequence<T::Traits::fields_number>());
    }

    template <class T>
    void CheckField(const std::string& field, const T& value)
    {
        if constexpr (std::same_as<T, const flatbuffers::String*>) {
            if (const auto known = References.find(field); known != References.end())
                ExpectKnown(Text(value), known->second, field);
        } else if constexpr (std::is_pointer_v<T> && !std::same_as<T, const void*>) {
            if constexpr (requires { value->size(); })
                CheckList(field, value);
            else if (value)
                CheckTable(*value);
        }
    }

    template <class T>
    void CheckList(const std::string& field, const flatbuffers::Vector<T>* list)
    {
        int lastLevel = -1;
        for (const auto element : Each(list)) {
            if constexpr (requires { element->Level(); } && !requires { element->Rarity(); }) {
                if (element->Level() <= lastLevel)
                    Complain(field + " are not in ascending order of level");
                lastLevel = element->Level();
            }
            if constexpr (std::same_as<decltype(element), const flatbuffers::String* const>)
                CheckField(field, element);
            else if constexpr (requires { requires IsTable<std::remove_cvref_t<decltype(*element)>>; })
                CheckTable(*element);
        }
    }

    ContentFolder Assets = ContentFolder::FromEnvironment();
    std::uint64_t LogStart = Log::Position();
    std::unique_ptr<QvDataLibrary> Library = LoadLibrary(Assets);
    std::map<std::string, QvEd::SerializedMapData> Maps;
    std::vector<std::string> Problems;

    std::map<ItemCategoryType, Ids> Items = {{ItemCategoryType::Unit, KeysOf(Library->SlugAgents)},
                                             {ItemCategoryType::Gorvald, KeysOf(Library->Gorvalds)},
                                             {ItemCategoryType::GorvaldAbility, KeysOf(Library->GorvaldAbilities)},
                                             {ItemCategoryType::Building, KeysOf(Library->DefenseTowers)}};
    // What the texts in a field of this name refer to, in whatever record.
    std::map<std::string, Ids> References = {
        {"AiLoadoutId", KeysOf(Library->LoadoutRecipes)}, {"AiRecipeId", KeysOf(Library->AiRecipes)},
        {"AiSlugIds", KeysOf(Library->SlugAgents)},       {"AiSpecialSlugIds", KeysOf(Library->SlugAgents)},
        {"CavernId", KeysOf(Library->WorldCaverns)},      {"CavernToUnlock", KeysOf(Library->WorldCaverns)},
        {"EffectId", KeysOf(Library->StatusEffects)},     {"Id", KeysOf(Library->GorvaldAbilities)},
        {"IslandIds", KeysOf(Library->Islands)},          {"LevelIds", KeysOf(Library->Levels)},
        {"RequiredIslands", KeysOf(Library->Islands)},    {"SlugIds", KeysOf(Library->SlugAgents)},
        {"SpecialSlugIds", KeysOf(Library->SlugAgents)},  {"ZoneIds", KeysOf(Library->WorldZones)},
    };

private:
    std::string _record;
};

std::string Lines(const std::vector<std::string>& texts)
{
    std::string lines;
    for (const std::string& text : texts)
        lines += text + "\n";
    return lines;
}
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

TEST_F(Content, EveryReferenceLeadsSomewhere)
{
    for (const auto& [name, map] : Maps)
        References["MapId"].insert(name);
    for (const auto& [name, table] : Library->ItemDropTables)
        References["DropTableId"].insert(name);
    for (const std::string& address : Assets.Locations("Stories"))
        for (const char* field :
             {"DialogueOnEnteringId", "DialogueOnCombatStartId", "DialogueOnCombatEndId", "ZoneIds", "a task"})
            References[field].insert(address.substr(address.rfind('/') + 1));

    CheckGroup(Library->SlugAgents);
    CheckGroup(Library->WorkerAgents);
    CheckGroup(Library->StatusEffects);
    CheckGroup(Library->GorvaldAbilities);
    CheckGroup(Library->Gorvalds);
    CheckGroup(Library->DefenseTowers);
    CheckGroup(Library->Levels);
    CheckGroup(Library->WorldZones);
    CheckGroup(Library->WorldCaverns);
    CheckGroup(Library->Realms);
    CheckGroup(Library->Islands);
    CheckGroup(Library->LoadoutRecipes);
    CheckGroup(Library->AiRecipes);
    EXPECT_TRUE(Problems.empty()) << Lines(Problems);
}

// Both are written into the profile under their names: telling the story would win the battle.
TEST_F(Content, NoStoryIsCalledLikeABattle)
{
    for (const std::string& address : Assets.Locations("Stories")) {
        const std::string name = address.substr(address.rfind('/') + 1);
        EXPECT_FALSE(Library->Levels.TryGet(name) || Library->WorldZones.TryGet(name)) << name;
    }
}

TEST_F(Content, RecordsAreNamedLikeTheirFiles)
{
    for (const auto& [key, level] : Library->Levels.AllPairs())
        EXPECT_EQ(Text(level->LevelId()), key);
    for (const auto& [key, tower] : Library->DefenseTowers.AllPairs())
        EXPECT_EQ(Text(tower->ResId()), key);
    for (const auto& [key, zone] : Library->WorldZones.AllPairs())
        EXPECT_EQ(Text(zone->ZoneId()), key);
}

TEST_F(Content, LoadoutsAreMadeOfWhatExists)
{
    const auto check = [this](const std::string& recipe, const LoadoutItemInstanceRecipeData* item,
                              ItemCategoryType category) {
        if (item && item->ResId())
            EXPECT_TRUE(Items.at(category).contains(Text(item->ResId()))) << recipe << ": " << Text(item->ResId());
    };
    for (const auto& [key, recipe] : Library->LoadoutRecipes.AllPairs()) {
        check(key, recipe->Gorvald(), ItemCategoryType::Gorvald);
        for (const auto* item : Each(recipe->GorvaldAbilities()))
            check(key, item, ItemCategoryType::GorvaldAbility);
        for (const auto* item : Each(recipe->Units()))
            check(key, item, ItemCategoryType::Unit);
        for (const auto* item : Each(recipe->Towers()))
            check(key, item, ItemCategoryType::Building);
    }
    for (const auto& [name, table] : Library->ItemDropTables)
        for (const auto& [category, known] : Items)
            for (const ItemDropRate& rate : table.GetDropTableItemsForCategory(category))
                EXPECT_TRUE(known.contains(rate.ItemId)) << name << ": " << rate.ItemId;
}

TEST_F(Content, EveryFighterHasStats)
{
    for (const auto& [key, slug] : Library->SlugAgents.AllPairs()) {
        EXPECT_GT(Len(slug->Stats()), 0) << key;
        EXPECT_LE(Len(slug->Abilities()), 4) << key;
    }
    for (const auto& [key, tower] : Library->DefenseTowers.AllPairs())
        EXPECT_GT(Len(tower->Stats()), 0) << key;
    for (const auto& [key, gorvald] : Library->Gorvalds.AllPairs())
        EXPECT_GT(Len(gorvald->Stats()), 0) << key;
}

// Computer opponents name places and units: each must exist on the level's map.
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
            if (task->Task() != AITask::DisplayDialogue)
                for (const auto* unit : Each(task->TaskParameters()))
                    EXPECT_TRUE(Library->SlugAgents.TryGet(Text(unit))) << key << ": " << Text(unit);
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
