#include "arena/TestBattle.h"
#include "arena/commands/ArenaOfflineSimClient.h"
#include "arena/commands/ArenaOfflineSimCommandMarshaller.h"
#include "arena/commands/PendingSimCommandQueue.h"
#include "schema/design_generated.h"
#include "sim/queriers/GameQuerier.h"
#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
SimCommand SellOrder(int player, std::uint64_t tower)
{
    SimCommand_SellSlugTower order;
    order.PlayerNumber = player;
    order.TowerId = tower;
    return order;
}
} // namespace

TEST(PendingCommands, ComeInTheirFrameByPlayerAndThenAsTheyCame)
{
    PendingSimCommandQueue queue;
    queue.AddPendingCommand(SellOrder(2, 10), 7, 6);
    queue.AddPendingCommand(SellOrder(1, 99), 8, 6);
    queue.AddPendingCommand(SellOrder(0, 20), 7, 6);
    queue.AddPendingCommand(SellOrder(2, 11), 7, 6);

    const auto towersOf = [&queue](std::int64_t frame) {
        std::vector<std::uint64_t> towers;
        for (const SimCommand& command : queue.PopAllCommandsForFrame(frame))
            towers.push_back(std::get<SimCommand_SellSlugTower>(command).TowerId);
        return towers;
    };
    EXPECT_EQ(towersOf(9), std::vector<std::uint64_t>{});
    EXPECT_EQ(towersOf(7), (std::vector<std::uint64_t>{20, 10, 11}));
    EXPECT_EQ(towersOf(7), std::vector<std::uint64_t>{});
    EXPECT_EQ(towersOf(8), std::vector<std::uint64_t>{99});
}

TEST(OfflineClock, NeverPlaysMoreThanOneFrameAtOnce)
{
    ArenaOfflineSimClient clock;
    std::string due;
    for (int i = 0; i < 6; ++i)
        due += clock.UpdateSim(0.07f) ? 'x' : '.';
    EXPECT_EQ(due, ".xx.xx");
    EXPECT_TRUE(clock.UpdateSim(0.5f)) << "a slow device";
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
        return *Simulation.World.Querier->Bases.GetNearestTowerSlot({}, TeamNumber::HomeTeam, {}, false);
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
    SetEnergy(1000);
    EXPECT_FALSE(Order().BuildDefenseTower(HomeSlot(), "bldg_lobber"));
    EXPECT_TRUE(Order().BuildDefenseTower(HomeSlot(), "bldg_basic"));
    EXPECT_FALSE(Order().UseGorvaldAbility("cmda_recall", {}));
    EXPECT_TRUE(Order().UseGorvaldAbility("cmda_pep_talk", {}));
    EXPECT_EQ(Given.size(), 2u);
}

TEST_F(Orders, SendSlugsToAPlaceOrToASite)
{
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
    Gorvald& gorvald = *Simulation.World.Querier->Bases.TryGetGorvald(1);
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
    PendingSimCommandQueue queue;
    Services.Bind<IArenaSimClient>().Instance(clock);
    Services.Bind<PendingSimCommandQueue>().Instance(queue);
    ArenaOfflineSimCommandMarshaller marshaller;
    Services.Supply(marshaller);

    clock.UpdateSim(0.2f);
    Order().SpawnTrainedSlugs(Vector3{});
    EXPECT_TRUE(queue.PopAllCommandsForFrame(1).empty());
    EXPECT_EQ(queue.PopAllCommandsForFrame(2).size(), 1u);
}
