/*
 * Tests the parts of the computer player one by one: the manager that picks a task, the surveyor
 * that reads the field, the builder that gives orders and the handler that plays a level's script.
 * Each test sets up its pieces, calls Update by hand and looks at the results, often in the
 * player's pending commands. Those only pile up here, so an order doesn't change the world for the
 * next case.
 */
#include "sim/ai/AIScriptedTaskHandler.h"
#include "sim/ai/AITaskManager.h"
#include "sim/ai/AIUnitBuilder.h"
#include "sim/ai/ISimAI.h"
#include "sim/ai/tasks/AITasks.h"
#include "sim/entities/TowerSlot.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/units/Battlefield.h"

using namespace QvSim;

namespace
{
// Its urgency is whatever the test last wrote to Wanted, and being active has no effect, so only
// the manager's choice shows.
class Wish final : public AITask
{
public:
    Wish(const Config& config, Fixed wanted) : AITask("Wish", config), Wanted(wanted) {}
    Fixed Wanted;

private:
    Fixed RecalculateUrgency() override { return Wanted; }
    void OnUpdateActive(Fixed) override {}
};
} // namespace

// The left player is played by the computer; its orders wait in its queue.
class AITest : public Battlefield
{
protected:
    // Map changes, such as Document.slots or blocked tiles, come before this call. The surveyor
    // and the builder are made after Start because they need the world, and the builder needs the
    // surveyor as well.
    void StartWithOpponent()
    {
        Start();
        Left->EnableAIMode(nullptr);
        Surveyor.emplace(*Left, World());
        Builder.emplace(*Left, World(), *Surveyor);
    }
    UnitTower& Build(int slot, SimPlayer& owner, const ISimSlugInstanceData& kind)
    {
        return *World().Managers.SlugTowers->SpawnTower({&owner, &kind, &World().Managers.BuildSlots->Table[slot]});
    }
    std::optional<AISurveyor> Surveyor;
    std::optional<AIUnitBuilder> Builder;
    AIStrategy Strategy{{}};
};

TEST_F(AITest, StaysWithATaskUntilAnotherIsAThirdMoreUrgent)
{
    StartWithOpponent();
    const AITask::Config config{*Left, World(), *Surveyor, Strategy, *Builder};
    AITaskManager tasks;
    std::vector<Wish*> wishes;
    for (const int wanted : {0, 10, 10}) {
        auto wish = std::make_unique<Wish>(config, wanted);
        // The manager takes over the task, so a raw pointer is kept to steer it. It must not be
        // used once the task is removed.
        wishes.push_back(wish.get());
        tasks.AddTask(std::move(wish));
    }
    struct Case {
        double Wanted[3];
        int Active;
    };
    // The bar is 1.3 times the urgency of the active task: against 10, 13 isn't enough but 13.01
    // is. Of two equal tasks the earlier wins at the start. A task whose urgency falls to 0 stays
    // active until another rises above it, as 1 does in the last case.
    for (const Case& c : {Case{{0, 10, 10}, 1}, Case{{13, 10, 10}, 1}, Case{{13.01, 10, 10}, 0}, Case{{0, 0, 0}, 0},
                          Case{{0, 0, 1}, 2}}) {
        for (std::size_t i = 0; i < 3; ++i)
            wishes[i]->Wanted = Fixed(c.Wanted[i]);
        tasks.Update(1);
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(wishes[i]->IsActive, i == c.Active) << c.Wanted[0];
    }
    tasks.RemoveTask(*wishes[2]);
    EXPECT_EQ(tasks.AllTasks().size(), 2u);
    EXPECT_EQ(tasks.CurrentTaskUrgency(), 0);
    // With no active task, one of urgency 0 isn't taken up, unlike in the case above, where it was
    // active already.
    tasks.Update(1);
    EXPECT_FALSE(wishes[0]->IsActive || wishes[1]->IsActive) << "nothing is urgent";
    wishes[0]->Wanted = 1;
    tasks.Update(1);
    tasks.ClearTasks();
    tasks.Update(1);
    EXPECT_EQ(tasks.CurrentTaskUrgency(), 0);
}

TEST_F(AITest, SeesTheEnemyThatIsMostUrgent)
{
    StartWithOpponent();
    const UnitAgent& far = Guard(*Right, 30, 6);
    const UnitAgent& near = Guard(*Right, 10, 6);
    const UnitAgent& friendly = Guard(*Left, 5, 6);
    Surveyor->Update();
    EXPECT_EQ(Surveyor->EnemyNumSlugs, 2);
    EXPECT_EQ(Surveyor->MostUrgentEnemyUnitThreatGroup->Members().front(), &near);
    EXPECT_EQ(Surveyor->MostUrgentBuffTarget->Members().front(), &friendly);
    EXPECT_EQ(Surveyor->TotalEnemySlugThreat, far.Threat + near.Threat);
    EXPECT_EQ(Surveyor->MostWalkableTiles.size(), (Wide - 8u) * (Deep - 8u));
    EXPECT_EQ(*Surveyor->ClosestEnemyNexusPosition, (FixedVector2{Fixed(38.5), Fixed(6.5)}));
}

TEST_F(AITest, SendsToTheEnemyNexusWhereNoOpenGroundIsLeftToMeet)
{
    // Blocks the tiles that the surveyor would count as walkable, which leave out a margin of four
    // on each side. Without a rally point the builder falls back on the nexus.
    for (int x = 4; x < Wide - 4; ++x)
        for (int z = 4; z < Deep - 4; ++z)
            Block(x, z);
    StartWithOpponent();
    Surveyor->Update();
    EXPECT_EQ(Surveyor->RallyPoint(), std::nullopt);
    EXPECT_TRUE(Builder->TrySpawnSpecialUnit("giant", Surveyor->RallyPoint()));
    const auto& order = std::get<SimCommand_SpawnSpecialUnit>(Left->LocalCommandInterface->PendingCommands()[0]);
    EXPECT_EQ(order.Target.Position.ToVector(), *Surveyor->ClosestEnemyNexusPosition);
}

TEST_F(AITest, PutsAnExtractorOnItsGeyserUnlessEnemiesStandAround)
{
    Document.resourcePatches = {{{10, 6}, 1, "", ResourcePatchAmount::Small, false}};
    StartWithOpponent();
    Left->Energy = 50;
    const auto task = MakeAITaskBuildExtractors({*Left, World(), *Surveyor, Strategy, *Builder});
    // Each guard comes after the check, so the three rounds see none, one and two enemies.
    for (const int urgency : {200, 200, 0}) { // one enemy doesn't count
        task->Update(1);
        EXPECT_EQ(task->Urgency, urgency);
        Guard(*Right, 14, 6);
    }
    // Set by hand in place of the manager. Three enemies have been placed by now, yet an active
    // task still gives its order.
    task->IsActive = true;
    task->Update(1);
    const auto& orders = Left->LocalCommandInterface->PendingCommands();
    ASSERT_EQ(orders.size(), 1u);
    EXPECT_EQ(std::get<SimCommand_BuildExtractor>(orders[0]).GeyserId,
              World().Managers.ResourceGeysers->Table[0].Ref.GlobalId);
}

TEST_F(AITest, TrainsTheDearestSlugThatItCanPayWhereNobodyIsInTraining)
{
    Document.slots = {
        {{3, 3}, 1, "", true, false, 0}, {{3, 6}, 1, "", true, false, 0}, {{3, 9}, 1, "", true, false, 0}};
    StartWithOpponent();
    Fighter kinds[3];
    std::vector<const UnitTower*> towers;
    for (int i = 0; i < 3; ++i) {
        kinds[i].SlugSpawnCost = std::array{3, 5, 4}[i];
        towers.push_back(&Build(i, *Left, kinds[i]));
    }
    const_cast<UnitTower*>(towers[1])->Queue.IsTraining = true;
    struct Case {
        int Energy;
        int Tower; // -1: none
    };
    // Tower 1 is the dearest with 5, but it is training, so 10 energy picks tower 2, which costs
    // 4. Exactly 4 is still enough, 3 leaves tower 0, and 2 pays for none.
    for (const Case& c : {Case{10, 2}, Case{4, 2}, Case{3, 0}, Case{2, -1}}) {
        Left->Energy = c.Energy;
        Left->LocalCommandInterface->ClearPendingCommands();
        EXPECT_EQ(Builder->TryTrainSlug(), c.Tower >= 0) << c.Energy;
        if (c.Tower >= 0)
            EXPECT_EQ(std::get<SimCommand_QueueUnitToTrain>(Left->LocalCommandInterface->PendingCommands()[0]).TowerId,
                      towers[c.Tower]->Ref.GlobalId)
                << c.Energy;
    }
}

// What a level scripts for its opponent, which plays on the right.
class AIScriptTest : public Battlefield
{
protected:
    using Task = flatbuffers::Offset<Data::AIScriptableTask>;

    // The callback gets the builder and returns the offset of one finished task, which becomes the
    // root of its record and the handler's whole script.
    template <class Make>
    void StartWith(Make make)
    {
        Start();
        Right->EnableAIMode(nullptr);
        flatbuffers::FlatBufferBuilder builder;
        Script.emplace(Strategy, std::vector{Data::Finish(builder, Task(make(builder)))});
        Script->Initialize(*Right, World());
    }
    int CountOf(SimEventType type) { return static_cast<int>(EventsOf({type}).size()); }

    AIStrategy Strategy{{}};
    std::optional<AIScriptedTaskHandler> Script;
};

TEST_F(AIScriptTest, RepeatsWhatItIsToldAfterEachPause)
{
    StartWith([](auto& builder) {
        // FlatBuffers can't make a string or a vector while a table is being built, so they come
        // before the task builder.
        const std::vector lines{builder.CreateString("Boo!")};
        const auto parameters = builder.CreateVector(lines);
        Data::AIScriptableTaskBuilder task(builder);
        task.add_Task(Data::AITask::DisplayDialogue);
        task.add_TaskParameters(parameters);
        task.add_MinutesUntilStart(2);
        task.add_IsRepeatable(true);
        task.add_MinutesBetweenRepeats(1);
        task.add_NumRepeats(2);
        return task.Finish();
    });
    // Events aren't cleared in between, so these are running totals: the first line at minute 2,
    // two repeats at minutes 3 and 4, then no more.
    std::vector<int> minutes;
    for (int minute = 1; minute <= 8; ++minute) {
        Script->Update(60);
        minutes.push_back(CountOf(SimEventType::DialogueTriggered));
    }
    EXPECT_EQ(minutes, (std::vector{0, 1, 2, 3, 3, 3, 3, 3}));
}

TEST_F(AIScriptTest, AnswersAFallenTowerAtItsPlaceAndNotesEachErrorOnce)
{
    // The script asks for "gate" and still finds "Gate", as no error names it.
    Document.slots = {{{5, 5}, 1, "Gate", false, false, 0}};
    StartWith([](auto& builder) {
        const auto place = builder.CreateString("gate");
        const auto slugs = builder.CreateVector(std::vector{builder.CreateString("0")});
        const auto waypoints = builder.CreateVector(std::vector{builder.CreateString("nowhere")});
        Data::AIScriptableTaskBuilder task(builder);
        task.add_Task(Data::AITask::SpawnPatrolUnitGroup);
        task.add_Condition(Data::AITaskCondition::TowerDestroyed);
        task.add_PositionId(place);
        task.add_TaskParameters(slugs);
        task.add_WaypointIds(waypoints);
        task.add_IsRepeatable(true);
        task.add_InfiniteRepeat(true);
        return task.Finish();
    });
    const auto& orders = Right->LocalCommandInterface->PendingCommands();
    Script->Update(1);
    EXPECT_TRUE(orders.empty());
    for (const std::size_t fallen : {1u, 2u}) {
        TowerSlot& slot = World().Managers.BuildSlots->Table[0];
        World().Managers.SlugTowers->SpawnTower({Left, Kind.get(), &slot})->Destroy();
        Script->Update(1);
        // Without this the next round would meet the old fall again beside the new one.
        World().Events.ClearEvents();
        EXPECT_EQ(orders.size(), fallen);
    }
    // Both rounds missed the waypoint and gave their order all the same, but only one note is
    // left.
    EXPECT_EQ(Script->EncounteredErrors(), std::vector<std::string>{"Did not find slot with position Id: nowhere"});
}
