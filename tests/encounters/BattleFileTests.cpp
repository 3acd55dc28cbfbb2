#include "data/ContentFolder.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "encounters/BattleRequest.h"
#include "items/generation/ItemDefGenerator.h"
#include "items/loadouts/LoadoutOfBattlePlayer.h"
#include "schema/design_generated.h"
#include "sim/battles/BattleFiles.h"
#include "sim/battles/BattleState.h"
#include "sim/battles/StateHash.h"
#include "sim/commands/ExecuteCommands.h"
#include "sim/maps/MapData.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/GameQuerier.h"

#include <gtest/gtest.h>

using namespace QvSim;

// A battle as the game asks for it, with rolled items and orders by hand, is written down and played again.
namespace
{
struct WrittenBattle : testing::TestWithParam<bool> {
    // Slugs and a Gorvald with affixes, a tower, and the Gorvald's abilities.
    PlayerItemLoadout RollLoadout()
    {
        using enum Data::ItemCategoryType;
        const ItemDefGenerator generator(*Library);
        const ItemInstanceFactory factory(*Library);
        const auto roll = [&](Data::ItemCategoryType category, const char* id) {
            return generator.GenerateSpecificItem(category, Data::ItemRarityType::Elite, 9, id);
        };
        PlayerItemLoadout loadout;
        loadout.Gorvald = factory.TryCreateGorvald(roll(Gorvald, "gorvald_boots"));
        for (const char* id : {"slug_zoomer", "slug_cinder", "slug_mender"})
            loadout.Slugs.TryAdd(factory.TryCreateSlug(roll(Unit, id)));
        loadout.Buildings.TryAdd(factory.TryCreateBuilding(roll(Building, "bldg_lobber")));
        for (const std::string& id : loadout.Gorvald->EquippedAbilityIds)
            loadout.GorvaldAbilities.TryAdd(factory.TryCreateAbilityItemForGorvald(*loadout.Gorvald, id));
        return loadout;
    }

    ArenaConfig MakeLevel9()
    {
        const auto level = Library->Levels.TryGet("level_chapter1_stage9");
        ArenaEncounterSetup encounter{.MapId = Data::Text(level->MapId()), .EncounterLevel = 9};
        encounter.MapData =
            MapData::Own(*QvEd::ReadMapDocument(Content.Read("JsonMaps/" + Data::Text(level->MapId()))));
        encounter.EncounterAiPlayerBehaviourConfigs.push_back(Service.GenerateAiArenaPlayerBehaviourConfig(
            TeamNumber::AwayTeam, 9, *Library->LoadoutRecipes.TryGet(Data::Text(level->AiLoadoutId())),
            Data::Text(level->AiRecipeId())));
        return Service.GenerateArenaConfig("env_ember", 9, encounter, RollLoadout());
    }

    // Builds, trains and sends whatever may be done, and casts now and then.
    void GiveOrders(Battle& battle)
    {
        SimPlayer& player = *battle.World().Players->TryGetPlayer(1);
        const auto give = [&](auto order) {
            order.PlayerNumber = 1;
            if (MayExecute(order, battle.World()))
                battle.Order(order);
        };
        const BaseQuerier& bases = battle.World().Querier->Bases;
        const FixedVector2 enemy = bases.GetEnemyNexus(1)->Position;
        if (const TowerSlot* slot = bases.GetFarthestTowerSlot(enemy, 1, {}, false)) {
            const auto& kind = player.Loadout.Slugs[static_cast<int>(battle.Frame / 50 % 3)];
            give(SimCommand_BuildUnitTower{{}, slot->Ref.GlobalId, kind.ResourceId});
            give(SimCommand_BuildDefenseTower{{}, slot->Ref.GlobalId, "bldg_lobber"});
        }
        for (const GorvaldAbility& ability : player.Abilities.All)
            give(SimCommand_UseGorvaldAbility{{}, ability.AbilityData->ResourceId, 0, RawPositionData::From(enemy)});
        if (battle.Frame % 300 == 0)
            give(SimCommand_SpawnUnitGroup{{}, WaypointTargetData(enemy), ""});
    }

    Data::ContentFolder Content = Data::ContentFolder::FromEnvironment();
    std::unique_ptr<Data::QvDataLibrary> Library = Data::LoadLibrary(Content);
    ArenaEncounterGenerationService Service{*Library};
};
} // namespace

TEST_P(WrittenBattle, GoesTheSameWayAgain)
{
    const bool isOpponentNamed = GetParam();
    EncounterSetup request = MakeBattleRequest(MakeLevel9(), *Library);
    if (!isOpponentNamed) // as in zones, where opponents are made up: their orders stand in the file
        request.Players[1].AISetup->RecipeId.clear();
    Battle battle(request, *Library);
    std::vector<std::uint64_t> hashes;
    std::vector<std::uint64_t> fullHashes;
    while (battle.Frame < 2500 && !battle.IsOver()) {
        if (battle.Frame % 50 == 0)
            GiveOrders(battle);
        battle.PlayFrame();
        hashes.push_back(StateHash(battle.World()));
        fullHashes.push_back(FullStateHash(battle.World()));
    }

    const std::string text = WriteJson(ToBattleFile(battle));
    const Result<BattleFile> file = ReadJson<BattleFile>(text, text.size());
    ASSERT_TRUE(file) << file.Why();
    EXPECT_FALSE(file->Players[0].HasPlainItems());
    EXPECT_GT(file->Orders.size(), isOpponentNamed ? 10u : 50u);
    Battle again(*file, Content, *Library, LoadoutOfBattlePlayer);
    for (std::size_t i = 0; i < hashes.size(); ++i) {
        again.PlayFrame();
        ASSERT_EQ(StateHash(again.World()), hashes[i]) << "frame " << again.Frame;
        ASSERT_EQ(FullStateHash(again.World()), fullHashes[i]) << "frame " << again.Frame;
    }
    EXPECT_EQ(FirstDifference(ReadState(battle.World()), ReadState(again.World())), "");
}

INSTANTIATE_TEST_SUITE_P(Opponents, WrittenBattle, testing::Values(true, false),
                         [](const auto& named) { return named.param ? "Named" : "MadeUp"; });
