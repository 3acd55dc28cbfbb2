/*
 * Gives orders to a small battle and checks what they change: energy, towers, slugs, groups and
 * the owner of a slot. Most tests call Start and send their orders through Give, which asks
 * MayExecute first, then runs ExecuteCommand and wants the same answer from both. What the map
 * holds has to be in Document before Start, which builds the battle from it. The last test needs
 * no battle and turns orders into text and back.
 */
#include "base/Log.h"
#include "sim/battles/BattleState.h"
#include "sim/commands/CommandText.h"
#include "sim/commands/ExecuteCommands.h"
#include "sim/entities/Gorvald.h"
#include "sim/kinds/ISimGorvaldInstanceData.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/managers/ResourceExtractorManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/ResourcePatchManager.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/managers/WorkerAgentManager.h"
#include "sim/units/Battlefield.h"

using namespace QvSim;

class CommandTest : public Battlefield
{
protected:
    // Slots 0 to 39 belong to team 1 and lie in two rows of twenty: slot 25 is at x 3 + 5 = 8 and
    // y 1. Slot 40 belongs to nobody. FreeSlot and the tests that ask for a slot by its number
    // rely on this order.
    CommandTest()
    {
        for (std::int16_t i = 0; i < 40; ++i) // more slots than a battle has room for slug towers
            Document.slots.push_back({{static_cast<int>(3 + i % 20), i / 20}, 1, "", true, false, 0});
        Document.slots.push_back({{30, 6}, 0, "", false, false, 0});
        Kind->TowerBuildCost = 6;
        Kind->SlugSpawnCost = 2;
        // Two levels of research, the first for 4 energy and the second for 6.
        Kind->Upgrades.Levels = {{1, 4, {}}, {2, 6, {}}};
    }
    // Gives one order in a frame of its own. Whoever only asks gets the same answer, and changes nothing.
    template <class Order>
    void Give(SimPlayer& player, Order order)
    {
        order.PlayerNumber = player.PlayerNumber.Value;
        const SimCommand command = std::move(order);
        // The full hash, because the short one does not see each field that a mere question could
        // change.
        const std::uint64_t before = FullStateHash(World());
        const bool mayDo = MayExecute(command, World());
        EXPECT_EQ(FullStateHash(World()), before) << CommandName(command);
        EXPECT_EQ(ExecuteCommand(command, World()), mayDo) << CommandName(command);
        // The frame lasts no time at all. It clears away what has ended, but nothing is built or
        // trained and no income comes in, so the sums in the tests stay exact.
        Game->ExecuteFrame(++Frame, 0);
    }
    static SimCommand_BuildUnitTower BuildOn(const TowerSlot& slot, const char* kind = "fighter")
    {
        return {{}, slot.Ref.GlobalId, kind};
    }
    SimCommand_SpawnUnitGroup SendTo(std::uint64_t entity) { return {{}, WaypointTargetData(entity), ""}; }
    void FillPen(SimPlayer& player, int amount) { player.SlugPen.Add(*Kind, Kind->SelfStats, 0, amount); }

    TowerSlot& Slot(int index) { return World().Managers.BuildSlots->Table[index]; }
    TowerSlot& FreeSlot() { return Slot(40); }
    int Towers() { return World().Managers.SlugTowers->Table.Count(); }
    int Slugs() { return World().Managers.Units->Table.Count(); }
    int Groups() { return World().Managers.Groups->Table.Count(); }
};

// The first order comes from a player who isn't there and the second is refused too. The third is
// good and has to be carried out all the same, in the same frame.
TEST_F(CommandTest, AnOrderThatFailsIsDroppedAndTheBattleGoesOn)
{
    Start();
    Left->Energy = 100;
    const SimCommand orders[] = {
        SimCommand_BuildUnitTower{{0, 77}, Slot(0).Ref.GlobalId, "fighter"},
        SimCommand_ConvertPlayerToAI{{0, 1}, 1, 0},
        SimCommand_BuildUnitTower{{0, 1}, Slot(0).Ref.GlobalId, "fighter"},
    };
    // Only what is logged from here on counts, not what Start may have written.
    const std::uint64_t before = Log::Position();
    Game->ExecuteFrame(++Frame, FrameSeconds, orders);
    EXPECT_EQ(Log::Since(before).size(), 2u) << "who has ordered what can't be is told to the log";
    EXPECT_EQ(Towers(), 1);
    EXPECT_EQ(Game->ElapsedTime, FrameSeconds);
}

TEST_F(CommandTest, TowersStandOnFreeSlotsOfOnesOwnSide)
{
    Start();
    // Enough for two towers at 6 each, so the third good order fails for want of energy alone.
    Left->Energy = 12;
    Right->Energy = 12;
    Give(*Right, BuildOn(Slot(0)));
    Give(*Left, BuildOn(FreeSlot())); // nobody's
    Give(*Left, BuildOn(Slot(0), "unknown"));
    EXPECT_EQ(Towers(), 0);
    EXPECT_EQ(Left->Energy, 12);

    Give(*Left, BuildOn(Slot(0)));
    Give(*Left, BuildOn(Slot(0))); // taken now
    Give(*Left, BuildOn(Slot(1)));
    Give(*Left, BuildOn(Slot(2))); // nothing left to pay with
    EXPECT_EQ(Towers(), 2);
    EXPECT_EQ(Left->Energy, 0);
}

TEST_F(CommandTest, NothingIsPaidForATowerThatFindsNoRoom)
{
    Start();
    Left->Energy = 1000;
    // There is energy and a slot for each of the 33 orders; only the table of towers is full after
    // 32. The last one must not cost anything: 1000 - 192 = 808 are left.
    for (int i = 0; i < 33; ++i)
        Give(*Left, BuildOn(Slot(i)));
    EXPECT_EQ(Towers(), 32);
    EXPECT_EQ(Left->Energy, 1000 - 32 * 6);
}

TEST_F(CommandTest, NothingIsPaidForWorkersAndExtractorsThatFindNoRoom)
{
    Document.resourcePatches = {{{20, 6}, 1, "", ResourcePatchAmount::Small, false}};
    Start();
    // A third player, on the team that owns the patch. Unlike Left and Right, this one is given
    // data for workers.
    EncounterSetup::PlayerSetup setup;
    setup.PlayerNumber = 3;
    setup.TeamNumber = 1;
    setup.StartingPlayerConditions.StartingEnergy = 1000;
    setup.Loadout.WorkerData = std::make_shared<WorkerAgentDI>();
    SimPlayer& miner = World().Managers.TeamManager->ReserveAndIntroduce(setup);
    ResourceGeyser& geyser = World().Managers.ResourceGeysers->Table[0];
    ResourcePatch& patch = *World().Managers.ResourcePatches->SpawnResourcePatch({});
    const SimCommand_BuildExtractor buildExtractor{{}, geyser.Ref.GlobalId};
    const SimCommand_BuildWorker buildWorker{{}, patch.Ref.GlobalId};
    Give(*Right, buildExtractor);
    Give(miner, buildExtractor);
    Give(miner, buildExtractor); // there is one already
    Give(miner, buildWorker);
    // One extractor is paid for out of three orders. The worker adds nothing to the sum, as its
    // default data sets no price.
    EXPECT_EQ(miner.Energy, 1000 - ResourceGeyser::ExtractorCost);
    EXPECT_EQ(patch.NumWorkers(), 1);

    // Both loops spawn until the table has no place left and the manager returns null.
    while (World().Managers.ResourceExtractors->Spawn({.Owner = &miner, .Geyser = &geyser})) {
    }
    while (World().Managers.Workers->SpawnWorker(*setup.Loadout.WorkerData, miner)) {
    }
    // Without this the order would be refused because the geyser has an extractor, and the full
    // table would never be put to the test.
    geyser.AttachedExtractor = nullptr;
    const Fixed before = miner.Energy;
    Give(miner, buildExtractor);
    Give(miner, buildWorker);
    EXPECT_EQ(miner.Energy, before);
}

TEST_F(CommandTest, ASoldTowerLeavesTheSlotToItsTeam)
{
    Start();
    Left->Energy = 6;
    Give(*Left, BuildOn(Slot(0)));
    // Kept as a number, since the slot lets go of its tower when that is sold.
    const std::uint64_t tower = Slot(0).SlugTowerRef.GlobalId;
    Give(*Right, SimCommand_SellSlugTower{{}, tower});
    EXPECT_TRUE(Slot(0).HasTower());
    Give(*Left, SimCommand_SellSlugTower{{}, tower});
    EXPECT_FALSE(Slot(0).HasTower());
    EXPECT_EQ(Slot(0).CapturingOwner, Left->CurrentTeam);
    // The 6 went into the tower, and selling it gives nothing back.
    EXPECT_EQ(Left->Energy, 0);
    EXPECT_EQ(Towers(), 0);
}

// Its slugs shoot it in the very frame in which the player changes it for another.
TEST_F(CommandTest, ATowerThatIsGoneCannotFreeTheSlotUnderTheNextOne)
{
    Start();
    Left->Energy = 100;
    // The slots of this fixture start out locked to their team, so this one is opened by hand.
    Slot(0).CanBeCaptured = true;
    Give(*Left, BuildOn(Slot(0)));
    UnitTower& old = World().Managers.SlugTowers->Table[0];
    // Both orders run without a frame between them. Give would play one after each, and the old
    // tower would be gone from the table before it is hit.
    ExecuteCommand(SimCommand_SellSlugTower{{0, 1}, old.Ref.GlobalId}, World());
    ExecuteCommand(SimCommand_BuildUnitTower{{0, 1}, Slot(0).Ref.GlobalId, "fighter"}, World());
    // The old tower is sold but keeps its place until the frame ends, so the reference still leads
    // to it and not to the new one.
    old.Body.ReceiveDamage(Damage(1000, 0, 0, 0, 0, 0));
    EXPECT_TRUE(Slot(0).HasTower());
    EXPECT_EQ(Slot(0).CapturingOwner, Left->CurrentTeam);
}

TEST_F(CommandTest, ResearchRaisesAllTowersOfTheKind)
{
    Start();
    Left->Energy = 100;
    Right->Energy = 100;
    Give(*Left, BuildOn(Slot(0)));
    Give(*Left, BuildOn(Slot(1)));
    // Looks the tower up anew on each call, by what the slot refers to at that time.
    const auto tower = [&](int slot) { return World().Get<UnitTower>(Slot(slot).SlugTowerRef); };
    const SimCommand_UpgradeSlug upgrade{{}, tower(0)->Ref.GlobalId};

    Give(*Right, upgrade);
    EXPECT_EQ(Right->Energy, 100) << "another player's tower can't be upgraded";
    // The order names one tower, yet the level belongs to the player's kind of slug. Levels cost 4
    // and 6, so 100 - 12 - 10 = 78 are left, and the third try is refused.
    for (int i = 0; i < 3; ++i)
        Give(*Left, upgrade);
    EXPECT_EQ(Left->Energy, 100 - 2 * 6 - 4 - 6) << "the third time there was nothing more to research";
    // Built after the research, and still it has to start with both levels.
    Give(*Left, BuildOn(Slot(2)));
    for (const int slot : {0, 1, 2})
        EXPECT_EQ(tower(slot)->Upgrades.NumLevelsUpgraded, 2) << slot;
    EXPECT_EQ(Left->TryGetProgress(*Kind)->Upgrades.NumLevelsUpgraded, 2);
}

TEST_F(CommandTest, TrainingIsPaidOnlyWhenTheTowerTakesTheOrder)
{
    Start();
    Left->Energy = 100;
    Give(*Left, BuildOn(Slot(0)));
    const SimCommand_QueueUnitToTrain train{{}, Slot(0).SlugTowerRef.GlobalId};
    Give(*Left, train); // not built yet
    EXPECT_EQ(Left->Energy, 94);
    // Time has to pass for the tower to be built. Ten frames do it, and they end before the nexus
    // pays for the first time, which would spoil the sum.
    Step(10);
    for (int i = 0; i < 5; ++i) // one in training, three that wait
        Give(*Left, train);
    Give(*Right, train);
    // Four of the five orders are taken at 2 each, which leaves 86.
    EXPECT_EQ(Left->Energy, 94 - 4 * 2);
}

TEST_F(CommandTest, AGroupIsSentOnlyWhereThereIsSomething)
{
    Start();
    FillPen(*Left, 3);
    // The number of a player is no id of an entity, so this order has no place to go to. The slugs
    // must stay in the pen when it is refused.
    Give(*Left, SendTo(Left->PlayerNumber.Value)); // no slot or geyser
    Give(*Left, SimCommand_SpawnSpecialUnit{{}, "fighter", WaypointTargetData(77)});
    EXPECT_EQ(Slugs(), 0);
    EXPECT_EQ(Groups(), 0);
    EXPECT_EQ(Left->SlugPen.CountSlugs(), 3);
    Give(*Left, SendTo(FreeSlot().Ref.GlobalId));
    EXPECT_EQ(Slugs(), 3);
    EXPECT_TRUE(Left->SlugPen.IsEmpty());
}

TEST_F(CommandTest, SlugsThatFindNoRoomStayInThePen)
{
    Start();
    // 260 slugs wait and the battle has room for 256. The group sets out with those that fit, and
    // 4 stay behind.
    FillPen(*Left, 250);
    FillPen(*Left, 10);
    Give(*Left, SendTo(FreeSlot().Ref.GlobalId));
    EXPECT_EQ(Slugs(), 256);
    EXPECT_EQ(Left->SlugPen.CountSlugs(), 4);
}

TEST_F(CommandTest, TheGroupBeyondTheLastIsRefused)
{
    Start();
    // One slug for each group, so that the groups run out long before the room for slugs does. The
    // 65th group is refused and its slug stays in the pen.
    for (int i = 0; i < 65; ++i) {
        FillPen(*Left, 1);
        Give(*Left, SendTo(FreeSlot().Ref.GlobalId));
    }
    EXPECT_EQ(Groups(), 64);
    EXPECT_EQ(Slugs(), 64);
    EXPECT_EQ(Left->SlugPen.CountSlugs(), 1);
}

TEST_F(CommandTest, PositionsBeyondTheMapAreBroughtToItsEdge)
{
    Start();
    FillPen(*Left, 1);
    // The lowest raw value there is, far outside the map on both axes.
    constexpr std::int32_t Far = INT32_MIN;
    Give(*Left, SimCommand_SpawnUnitGroup{{}, WaypointTargetData(RawPositionData{Far, Far}), ""});
    // Half a second is enough to see which way the slug walks.
    Step(5);
    const FixedVector2 position = World().Managers.Units->Table[0].Position;
    EXPECT_GE(position.X, 0);
    EXPECT_LE(position.X, Fixed(1.5)) << "it walks from the nexus towards the corner";
    EXPECT_LT(position.Y, Fixed(6.5));
}

TEST_F(CommandTest, ScriptedGroupsTakeSlugsByIdOrPlace)
{
    Start();
    struct Case {
        std::vector<std::string> Ids;
        ScriptedUnitBehaviourType Behaviour;
        int Slugs;
    };
    int expected = 0;
    // In the first case "0" is a place and "fighter" an id, while "7" and "unknown" find nothing:
    // two slugs. The other cases add none, so the sum stays at 2.
    for (const Case& c : {Case{{"0", "7", "fighter", "unknown"}, ScriptedUnitBehaviourType::Normal, 2},
                          Case{{"unknown"}, ScriptedUnitBehaviourType::Idle, 0},
                          Case{{"0"}, ScriptedUnitBehaviourType::Patrol, 0}}) { // has nowhere to go
        Give(*Left, SimCommand_SpawnScriptedUnit{{}, c.Ids, c.Behaviour, {}});
        expected += c.Slugs;
        EXPECT_EQ(Slugs(), expected) << c.Ids.front();
    }
}

TEST(CommandText, CarriesEveryOrderToOtherDevices)
{
    // The slot's id is 5 * 2^32 + 1 and does not fit into 32 bits; the positions hold a negative
    // number. Both have to come through the text unharmed.
    const SimCommand orders[] = {
        SimCommand_BuildUnitTower{{5, 2}, 21474836481, "fighter"},
        SimCommand_SpawnScriptedUnit{{0, 1},
                                     {"a", "1"},
                                     ScriptedUnitBehaviourType::Guard,
                                     {WaypointTargetData(RawPositionData{-1, 65536}), WaypointTargetData(7)}},
        SimCommand_MoveGorvald{{0, 1}, 0, 3, {1, 2}},
    };
    for (const SimCommand& order : orders) {
        // The order that was read is written once more, and the two texts are compared.
        const Result<SimCommand> read = ReadCommand(CommandName(order), WriteCommand(order));
        ASSERT_TRUE(read) << read.Why();
        EXPECT_EQ(CommandName(*read), CommandName(order));
        EXPECT_EQ(WriteCommand(*read), WriteCommand(order));
    }
    // A field that is never written would not be missed above, so one text is spelled out in full.
    EXPECT_EQ(WriteCommand(orders[0]),
              R"({"SentAtFrame":5,"PlayerNumber":2,"SlotId":21474836481,"SlugRefId":"fighter"})");
    EXPECT_FALSE(ReadCommand("SimCommand_Win", "{}"));
    // Ids have no sign, so a negative one makes the whole order unreadable.
    EXPECT_FALSE(ReadCommand("SimCommand_BuildWorker", R"({"PatchId":-1})"));
}
