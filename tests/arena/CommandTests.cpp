#include "arena/TestBattle.h"
#include "arena/commands/ArenaOfflineSimClient.h"
#include "schema/design_generated.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/queriers/GameQuerier.h"
#include <gtest/gtest.h>

using namespace QvSim;

TEST(OfflineClock, NeverPlaysMoreThanOneFrameAtOnce)
{
    ArenaOfflineSimClient clock;
    int played = 0;
    clock.Begin([&played](bool) { return ++played > 0; });
    const auto play = [&](float seconds) {
        played = 0;
        clock.UpdateSim(seconds);
        return played;
    };
    std::string due;
    for (int i = 0; i < 6; ++i)
        due += play(0.07f) ? 'x' : '.';
    EXPECT_EQ(due, ".xx.xx");
    EXPECT_EQ(play(0.5f), 1) << "a slow device";
    EXPECT_EQ(clock.CurrentFrame().Value(), 5);
}

struct Orders : testing::Test, TestBattle {
    Orders()
    {
        Begin();
        Services.Get<Observable<UnscheduledLocalCommand>>().Subscribe(
            [this](const UnscheduledLocalCommand& order) { Given.push_back(order.Command); });
        Services.Get<Observable<ArenaEvent_SlugPenSpawned>>().Subscribe([this] { ++PenOpened; });
    }
    ArenaCommandInterface& Order() { return Services.Get<ArenaCommandInterface>(); }
    const TowerSlot& HomeSlot()
    {
        return *World().Querier->Bases.GetNearestTowerSlot({}, TeamNumber::HomeTeam, {}, false);
    }
    void SetEnergy(int energy) { Local().Player.Energy = energy; }

    std::vector<SimCommand> Given;
    int PenOpened = 0;
};

TEST_F(Orders, AreOnlyGivenWhenTheyCanBePaidFor)
{
    const auto slug = Library().SlugAgents.TryGet("slug_dotling");
    const int cost = slug->TowerData()->TowerCost();
    SetEnergy(cost - 1);
    EXPECT_FALSE(Order().BuildSlugTower(HomeSlot(), *slug));
    SetEnergy(cost);
    EXPECT_TRUE(Order().BuildSlugTower(HomeSlot(), *slug));

    ASSERT_EQ(Given.size(), 1u);
    const auto& order = std::get<SimCommand_BuildUnitTower>(Given.front());
    EXPECT_EQ(order.PlayerNumber, 1);
    EXPECT_EQ(order.SlotId, HomeSlot().Ref.GlobalId);
    EXPECT_EQ(order.SlugRefId, "slug_dotling");
    EXPECT_EQ(Local().SimEnergy(), cost) << "the battle spends it later";
}

TEST_F(Orders, NameOnlyWhatThePlayerHas)
{
    GetReady();
    SetEnergy(1000);
    EXPECT_FALSE(Order().BuildDefenseTower(HomeSlot(), "bldg_lobber"));
    EXPECT_TRUE(Order().BuildDefenseTower(HomeSlot(), "bldg_basic"));
    EXPECT_FALSE(Order().UseGorvaldAbility("cmda_recall", {}));
    EXPECT_TRUE(Order().UseGorvaldAbility("cmda_pep_talk", {}));
    EXPECT_EQ(Given.size(), 2u);
}

TEST_F(Orders, LeaveAPartnersSlotsAlone)
{
    SetEnergy(1000);
    TowerSlot& slot = const_cast<TowerSlot&>(HomeSlot());
    slot.LockedToPlayerNumOnTeam = 2;
    EXPECT_FALSE(ArenaCommandInterface::MayBuildOn(slot, Local(), World()));
    EXPECT_FALSE(Order().BuildDefenseTower(slot, "bldg_basic"));
    slot.LockedToPlayerNumOnTeam = 1;
    EXPECT_TRUE(Order().BuildDefenseTower(slot, "bldg_basic"));
}

TEST_F(Orders, ChangeOneTowerForAnother)
{
    SetEnergy(1000);
    const TowerSlot& slot = HomeSlot();
    const auto build = [&]() -> UnitTower& {
        return *World().Managers.SlugTowers->SpawnTower({.Owner = &Local().Player,
                                                         .SlugData = &Local().Player.Loadout.Slugs[0],
                                                         .Slot = const_cast<TowerSlot*>(&slot)});
    };
    const UnitTower& tower = build();
    EXPECT_FALSE(Order().BuildDefenseTower(slot, "bldg_basic"));
    EXPECT_TRUE(Order().SellSlugTower(tower));
    EXPECT_TRUE(Order().BuildDefenseTower(slot, "bldg_basic")) << "the tower is gone by then";
    Battle.Order(Given[0]);
    Battle.PlayFrame();
    build();
    EXPECT_FALSE(Order().BuildDefenseTower(slot, "bldg_basic")) << "this one stays";
}

TEST_F(Orders, SendSlugsToAPlaceOrToASite)
{
    EXPECT_FALSE(Order().SpawnTrainedSlugs(HomeSlot().Ref)) << "nobody is trained";
    GetReady();
    EXPECT_TRUE(Order().SpawnTrainedSlugs(Vector3{1.5f, 3, -2}, "slug_dotling"));
    EXPECT_TRUE(Order().SpawnTrainedSlugs(HomeSlot().Ref));
    const auto& toPlace = std::get<SimCommand_SpawnUnitGroup>(Given[0]).Target;
    EXPECT_EQ(toPlace.Position.RawX, 98304);
    EXPECT_EQ(toPlace.Position.RawZ, -131072);
    EXPECT_EQ(std::get<SimCommand_SpawnUnitGroup>(Given[1]).Target.EntityId, HomeSlot().Ref.GlobalId);
    EXPECT_EQ(PenOpened, 2);
}

TEST_F(Orders, MoveTheGorvaldOnlyWhereNoneStands)
{
    Gorvald& gorvald = *World().Querier->Bases.TryGetGorvald(1);
    EXPECT_TRUE(Order().MoveGorvald(HomeSlot(), gorvald));
    gorvald.Movement_MoveToSlot(HomeSlot().Position, HomeSlot().Ref);
    EXPECT_FALSE(Order().MoveGorvald(HomeSlot(), gorvald));
    EXPECT_TRUE(Order().MoveGorvaldToNexus(gorvald));
    EXPECT_EQ(Given.size(), 2u);
}

TEST_F(Orders, AboutNetworkPlayersNameBothTheirNumbers)
{
    EXPECT_TRUE(Order().SpawnNetworkPlayer(7));
    EXPECT_TRUE(Order().ConvertPlayerToAI(7, 3, 5));
    const auto& spawn = std::get<SimCommand_SpawnNetworkPlayer>(Given[0]);
    EXPECT_EQ(spawn.NetworkPlayerNumber, 7);
    EXPECT_EQ(spawn.PlayerNumber, 1) << "the local player";
    const auto& convert = std::get<SimCommand_ConvertPlayerToAI>(Given[1]);
    EXPECT_EQ(convert.NetworkPlayerNumber, 7);
    EXPECT_EQ(convert.PlayerNumber, 3);
    EXPECT_EQ(convert.AIStrategyIndex, 5);
}

TEST_F(Orders, TakeEffectInTheNextFrame)
{
    ArenaOfflineSimClient clock;
    Services.Supply(clock);
    SetEnergy(100);
    Battle.PlayFrame();
    Order().BuildDefenseTower(HomeSlot(), "bldg_basic");
    EXPECT_TRUE(Battle.PlayedOrders().empty());
    Battle.PlayFrame();
    ASSERT_EQ(Battle.PlayedOrders().size(), 1u);
    EXPECT_EQ(Battle.PlayedOrders()[0].Frame, 2);
    EXPECT_FALSE(Battle.PlayedOrders()[0].WasRefused);
}
