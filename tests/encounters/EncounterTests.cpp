#include "data/ContentFolder.h"
#include "data/json/JsonRecords.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "encounters/WorldZoneEncounterGenerator.h"
#include "schema/design_generated.h"
#include "schema/save_forms.h"

#include <gtest/gtest.h>

#include <deque>
#include <set>

using namespace QvSim;

struct TeamColor { // here only whose it is
    TeamNumber Team;
    int Place;
};

namespace
{
class Encounters : public testing::Test
{
protected:
    Encounters() { Profile.SetPlayerLevel(4); }

    template <class Record>
    Data::Record<Record> Read(const std::string& type, const std::string& json)
    {
        return Data::JsonRecords(Content.SchemaFolder()).Read<Record>(type, json, type);
    }
    Data::Record<Data::WorldZoneData> Zone(const std::string& fields, const std::string& encounter = "")
    {
        return Read<Data::WorldZoneData>("WorldZoneData", R"({"Encounters": [{)" + encounter + "}], " + fields + "}");
    }
    ArenaPlayerBehaviourConfig Opponent(const Data::WorldZoneData& zone)
    {
        return WorldZoneEncounterGenerator(Profile, *Library)
            .GenerateEncounter(zone)
            .EncounterAiPlayerBehaviourConfigs.at(0);
    }

    Data::ContentFolder Content = Data::ContentFolder::FromEnvironment();
    std::unique_ptr<Data::QvDataLibrary> Library = Data::LoadLibrary(Content);
    Data::LocalSaveDataT Save;
    LocalProfile Profile{Save};
    ArenaEncounterGenerationService Service{*Library};
};
} // namespace

TEST_F(Encounters, OfALevelBringWhatThePlayerOwns)
{
    const auto level = Read<Data::LevelSetupData>("LevelSetupData", R"({
        "MapId": "map", "EnvId": "land", "AiLoadoutId": "loadout_meadow_1", "AiRecipeId": "gone", "AiLevel": 9,
        "PossibleTooltipIds": ["hint"]})");
    EXPECT_FALSE(Service.GenerateArenaConfig(Profile, *level)
                     .InitialPlayerConfigs[0]
                     .ArenaPlayerBehaviourConfig.PlayerItemLoadout.IsValid());

    const ItemInstanceFactory items(*Library);
    Profile.Inventory.AddSlug(items.TryCreateSlug({.ResourceId = "slug_dotling", .InstanceId = "dot"}));
    Profile.Inventory.AddGorvald(items.TryCreateGorvald(
        {.ItemCategory = Data::ItemCategoryType::Gorvald, .ResourceId = "gorvald_boots", .InstanceId = "boots"}));
    Profile.Inventory.Loadouts.SetLoadout(0, {.GorvaldId = "boots", .UnitIds = {{"", "dot", "sold", "", "", "dot"}}});
    for (const bool hasWonBefore : {false, true}) {
        if (hasWonBefore)
            Profile.SetNodeIdCompleted("stage");
        const ArenaConfig battle = Service.GenerateArenaConfig(Profile, *level);
        EXPECT_EQ(battle.Setup.MapId + battle.EnvId + battle.Setup.PossibleTooltipIds[0], "maplandhint");
        EXPECT_EQ(battle.Setup.EncounterLevel, 9);
        const ArenaPlayerConfig& player = battle.InitialPlayerConfigs[0];
        const PlayerItemLoadout& own = player.ArenaPlayerBehaviourConfig.PlayerItemLoadout;
        EXPECT_TRUE(player.IsLocalHumanPlayer);
        EXPECT_EQ(own.Gorvald, Profile.Inventory.AllGorvalds()[0]);
        EXPECT_EQ(own.Slugs.ItemAt(1), Profile.Inventory.AllSlugs()[0]);
        EXPECT_EQ(own.Buildings.NumEquipped(), hasWonBefore);
        if (hasWonBefore)
            EXPECT_EQ(own.Buildings.ItemAt(0)->BLevel, 4);

        const ArenaPlayerBehaviourConfig& opponent = battle.InitialPlayerConfigs[1].ArenaPlayerBehaviourConfig;
        EXPECT_EQ(opponent.PlayerLevel, 4) << "as far as the player";
        EXPECT_EQ(opponent.PlayerItemLoadout.Buildings.NumEquipped(), hasWonBefore);
        EXPECT_FALSE(opponent.AISetup) << "it has no recipe";
        EXPECT_EQ(opponent.StartingPlayerConditions.StartingEnergy, 40);
        EXPECT_EQ(opponent.StartingPlayerConditions.StartingWorkers, 4);
    }

    Profile.Inventory.AddBuilding(items.TryCreateBuilding(
        {.ItemCategory = Data::ItemCategoryType::Building, .ResourceId = "bldg_lobber", .InstanceId = "lobber"}));
    Profile.Inventory.Loadouts.SetLoadout(0, {.GorvaldId = "boots", .UnitIds = {{"dot"}}, .TowerIds = {{"lobber"}}});
    const PlayerItemLoadout withTower = Service.GetLocalPlayerItemLoadout(Profile);
    EXPECT_EQ(withTower.Buildings.NumEquipped(), 1) << "in place of the one that everybody has";
    EXPECT_EQ(withTower.Buildings.ItemAt(0)->ItemDef.ResourceId, "bldg_lobber");
}

TEST_F(Encounters, GiveEachPlayerTheColourOfItsPlaceInTheTeam)
{
    std::deque<TeamColor> colors;
    const ArenaEncounterGenerationService service(
        *Library, [&colors](TeamNumber team, int place) { return &colors.emplace_back(team, place); });
    ArenaEncounterSetup encounter;
    for (const TeamNumber team :
         {TeamNumber::AwayTeam, TeamNumber::HomeTeam, TeamNumber::HomeTeam, TeamNumber::AwayTeam})
        encounter.EncounterAiPlayerBehaviourConfigs.push_back({.TeamNumber = team});
    const ArenaConfig battle = service.GenerateArenaConfig("land", 1, encounter, {});
    const std::pair<TeamNumber, int> expected[] = {{TeamNumber::HomeTeam, 1},
                                                   {TeamNumber::AwayTeam, 1},
                                                   {TeamNumber::HomeTeam, 2},
                                                   {TeamNumber::HomeTeam, 3},
                                                   {TeamNumber::AwayTeam, 2}};
    ASSERT_EQ(battle.InitialPlayerConfigs.size(), std::size(expected));
    for (std::size_t i = 0; i < std::size(expected); ++i) {
        EXPECT_EQ(battle.InitialPlayerConfigs[i].Colors->Team, expected[i].first) << i;
        EXPECT_EQ(battle.InitialPlayerConfigs[i].Colors->Place, expected[i].second) << i;
    }
    for (const ArenaTeamConfig& team : battle.InitialTeamConfigs)
        EXPECT_EQ(team.TeamColor->Place, 0);
    EXPECT_TRUE(battle.InitialTeamAllianceMapper.IsDeclaredBelligerent(TeamNumber::HomeTeam, TeamNumber::AwayTeam));
}

TEST_F(Encounters, OfAZoneGrowWithThePlayerAndItsBeatenBosses)
{
    struct Case {
        const char* Zone;
        int PlayerLevel, BossesWon;
        std::set<int> Levels;
    };
    // The cavern of the earth adds 1 for each boss.
    for (const Case& c : {
             Case{R"("Type": "Grind", "MinLevel": 1, "MaxLevel": 8)", 10, 0, {8}},
             Case{R"("Type": "Grind", "MinLevel": 12, "MaxLevel": 20)", 10, 0, {12}},
             Case{R"("Type": "Grind", "MinLevel": 1, "MaxLevel": 20)", 10, 0, {9, 10}},
             Case{R"("Type": "Boss", "MinLevel": 1, "MaxLevel": 20, "CavernId": "cavern_earth")", 10, 2, {12}},
             Case{R"("Type": "Boss", "MinLevel": 1, "MaxLevel": 20, "CavernId": "gone")", 10, 0, {10}},
         }) {
        Profile.SetPlayerLevel(c.PlayerLevel);
        Profile.SetCavernBossCount("cavern_earth", c.BossesWon);
        std::set<int> levels;
        for (int i = 0; i < 40; ++i)
            levels.insert(Opponent(*Zone(c.Zone)).PlayerLevel);
        EXPECT_EQ(levels, c.Levels) << c.Zone;
    }
    EXPECT_THROW(Opponent(*Read<Data::WorldZoneData>("WorldZoneData", "{}")), std::runtime_error);
}

TEST_F(Encounters, OfAZoneRollOpponentsWithinItsBounds)
{
    Profile.SetPlayerLevel(20);
    const auto zone = Zone(R"("Type": "Boss", "MinLevel": 45, "MaxLevel": 45, "SpecialSlugIds": ["slug_grumbler"],
                              "SlugIds": ["slug_dotling", "slug_cinder", "slug_needler", "slug_drummer", "slug_zoomer"])",
                           R"("AiMinSlugs": 2, "AiMaxSlugs": 5, "AiEnergy": 70, "AiDTowers": 1)");
    std::set<int> counts;
    for (int i = 0; i < 40; ++i) {
        const ArenaPlayerBehaviourConfig opponent = Opponent(*zone);
        const PlayerItemLoadout& items = opponent.PlayerItemLoadout;
        std::set<std::string> kinds;
        for (const auto& slug : items.Slugs.AllEquippedItems()) {
            kinds.insert(slug->ItemDef.ResourceId);
            EXPECT_EQ(slug->SLevel, 40);
        }
        EXPECT_EQ(std::ssize(kinds), items.Slugs.NumEquipped()) << "each only once";
        counts.insert(items.Slugs.NumEquipped());
        EXPECT_EQ(items.SpecialSlugs.ItemAt(0)->SLevel, 45);
        EXPECT_EQ(items.Gorvald->Level, 45);
        EXPECT_EQ(items.Buildings.ItemAt(0)->BLevel, 40);
        EXPECT_EQ(opponent.StartingPlayerConditions.StartingEnergy, 70);
        EXPECT_EQ(opponent.StartingPlayerConditions.StartingDefenseTowers, 1);

        const auto& moods = opponent.AISetup->Strategies;
        ASSERT_EQ(moods.size(), 5u);
        for (std::size_t mood = 1; mood < moods.size(); ++mood) {
            const float gap = moods[mood]->MinutesUntilStart() - moods[mood - 1]->MinutesUntilStart();
            EXPECT_TRUE(gap >= 0.49f && gap <= 1.51f) << gap;
        }
    }
    EXPECT_EQ(counts, (std::set{2, 3, 4}));

    const auto own = Zone(R"("SlugIds": ["slug_dotling"])", R"("AiMinSlugs": 1, "AiMaxSlugs": 1,
        "AiSlugIds": ["slug_cinder"], "AiStrategies": [{"AttackPriority": 1.5}],
        "ExtraCharacters": [{"TeamNumber": 1, "AiEnergy": 5}])");
    const ArenaEncounterSetup both = WorldZoneEncounterGenerator(Profile, *Library).GenerateEncounter(*own);
    const auto& players = both.EncounterAiPlayerBehaviourConfigs;
    EXPECT_EQ(players[0].PlayerItemLoadout.Slugs.ItemAt(0)->ItemDef.ResourceId, "slug_cinder");
    EXPECT_EQ(players[0].AISetup->Strategies.at(0)->AttackPriority(), 1.5f);
    EXPECT_EQ(players[1].TeamNumber, TeamNumber::HomeTeam);
    EXPECT_EQ(players[1].StartingPlayerConditions.StartingEnergy, 5);
}
