/*
 * Follows energy from where it is made to the players: from the nexus, from extractors on captured
 * geysers and from the loads of workers. It also covers how slots change owners and how towers
 * fill the pen. Tests call Start, set up what they need through the managers and let frames pass
 * with Step. A frame is a tenth of a second, and the nexus pays after each 30 of them, so most
 * sums are frames divided by 30, times the income.
 */
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/NexusManager.h"
#include "sim/managers/ResourceExtractorManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/ResourcePatchManager.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/managers/WorkerAgentManager.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/units/Battlefield.h"

using namespace QvSim;

class EconomyTest : public Battlefield
{
protected:
    EconomyTest()
    {
        // Both slots belong to team 1. The first can be captured, the second is locked.
        Document.slots = {{{10, 6}, 1, "", false, false, 0}, {{12, 6}, 1, "", true, false, 0}};
        Document.resourcePatches = {{{20, 6}, 0, "", ResourcePatchAmount::Medium, false}};
    }
    Nexus& NexusOf(int team) { return *World().Querier->Bases.TryGetNexus(team); }
    ResourceGeyser& Geyser() { return World().Managers.ResourceGeysers->Table[0]; }
    TowerSlot& Slot(int index) { return World().Managers.BuildSlots->Table[index]; }
    template <class Entity>
    static void Hurt(Entity& entity, int damage)
    {
        // Goes through the body as a hit in battle does, so events and what follows from an end
        // come with it.
        entity.Body.ReceiveDamage(Damage(damage, 0, 0, 0, 0, 0));
    }
    SimTeam& Team(int number) { return *World().Managers.TeamManager->TryGetTeam(number); }
};

TEST_F(EconomyTest, EnergyNeverTurnsNegative)
{
    Start();
    Left->Energy = 5;
    EXPECT_FALSE(Left->TrySpendEnergy(6));
    EXPECT_TRUE(Left->TrySpendEnergy(5));
    EXPECT_EQ(Left->Energy, 0);
    // Three times 20000 is more than the type can hold. The balance has to stop at the largest
    // value instead of wrapping round, and 40000 is still beyond it.
    for (int i = 0; i < 3; ++i)
        Left->ReceiveEnergy(20000);
    EXPECT_EQ(Left->Energy, Fixed::Max());
    EXPECT_FALSE(Left->TrySpendEnergy(40000));
}

TEST_F(EconomyTest, TheNexusPaysEveryPlayerOfItsTeamAndMoreWithEachUpgrade)
{
    Start();
    const SimPlayer& friendOfLeft = BringIn(3, 1);
    Fixed total;
    // What is paid at levels 0, 1, 2 and 3, so the totals run 3, 9, 17, 27. The fourth upgrade
    // finds no further level, and the income stays at 10 for a total of 37.
    for (const int income : {3, 6, 8, 10, 10}) {
        Step(29);
        EXPECT_EQ(Left->Energy, total);
        Step();
        total += income;
        EXPECT_EQ(Left->Energy, total);
        EXPECT_EQ(friendOfLeft.Energy, total);
        // Comes right after a payment, so it counts from the next one on.
        NexusOf(1).ApplyNextUpgrade();
    }
}

TEST_F(EconomyTest, ANexusThatIsUsedAgainEarnsLikeANewOne)
{
    Start();
    NexusOf(1).ApplyNextUpgrade();
    Hurt(NexusOf(1), 1000);
    // The second blow meets a nexus that has already fallen and must not tell of it again.
    Hurt(NexusOf(1), 1000);
    EXPECT_EQ(EventsOf({SimEventType::NexusTookDamage, SimEventType::NexusDestroyed}),
              (std::vector{SimEventType::NexusTookDamage, SimEventType::NexusDestroyed}));
    // The fallen nexus gives its place back when the frame ends.
    Step();
    // One place is still held by the nexus of the other team. Filling all the rest is sure to use
    // the upgraded one's place again, which must not bring its level along.
    for (int i = 0; i < Nexus::PoolSize - 1; ++i) {
        const Nexus* nexus = World().Managers.Nexus->SpawnNexus({.Owner = Left, .Health = 10}, {});
        EXPECT_EQ(nexus->ResourcesPerPeriod(), 3);
    }
    EXPECT_EQ(World().Managers.Nexus->SpawnNexus({.Owner = Left, .Health = 10}, {}), nullptr);
}

TEST_F(EconomyTest, ACapturedGeyserPaysOnceItsExtractorIsBuilt)
{
    Start();
    Geyser().IncrementCapture(Team(1), 20, Fixed(1.5));
    EXPECT_EQ(EventsOf({SimEventType::ResourceGeyserCaptured, SimEventType::ResourceExtractorSpawned}),
              (std::vector{SimEventType::ResourceGeyserCaptured, SimEventType::ResourceExtractorSpawned}));
    EXPECT_FALSE(Geyser().CanBeCapturedBy(Team(1)));
    EXPECT_TRUE(Geyser().CanBeCapturedBy(Team(2)));
    const auto income = [this] { return EventsOf({SimEventType::ResourceExtractorGeneratedResources}).size(); };
    // 120 frames to build the extractor, and then all but one of the 30 until it pays.
    Step(120 + 29);
    EXPECT_EQ(income(), 0u);
    Step();
    EXPECT_EQ(income(), 1u);
    // In these 150 frames the nexus paid 3 five times and the extractor 4 once, which makes 19.
    EXPECT_EQ(Left->Energy, 5 * 3 + 4);

    Hurt(*Geyser().AttachedExtractor, 80);
    EXPECT_FALSE(Geyser().IsCaptured());
    EXPECT_EQ(Geyser().AttachedExtractor, nullptr);
    // Longer than one period of 30 frames, so an extractor that went on paying would show.
    Step(40);
    EXPECT_EQ(income(), 1u);
}

TEST_F(EconomyTest, OwnershipWearsDownAndRecovers)
{
    Start();
    TowerSlot& slot = Slot(0);
    EXPECT_TRUE(slot.CanBeCapturedBy(Team(2)));
    EXPECT_FALSE(slot.CanBeCapturedBy(Team(1)));
    EXPECT_FALSE(Slot(1).CanBeCapturedBy(Team(2))) << "locked to its team";
    EXPECT_FALSE(slot.IsWithinCaptureRange(slot.Position + FixedVector2{2, 0})) << "the edge is too far";

    slot.IncrementCapture(Team(2), 10, 1);
    const Fixed worn = slot.OwnershipFactor;
    // Ten at 5 hundredths a second, for one second, take away half of the ownership.
    EXPECT_EQ(worn, 1 - 10 * Fixed::Ratio(5, 100));
    // The first update after a capture only takes note of it. The next one gives 5 hundredths a
    // second back, up to 1 and no further.
    slot.UpdateCapture(1);
    EXPECT_EQ(slot.OwnershipFactor, worn) << "not in the frame in which somebody captured";
    slot.UpdateCapture(1);
    EXPECT_EQ(slot.OwnershipFactor, worn + Fixed::Ratio(5, 100));
    slot.UpdateCapture(20);
    EXPECT_EQ(slot.OwnershipFactor, 1);
    // 20 * 2 * 0.05 = 2 is more than the whole ownership, so the slot changes hands at once.
    slot.IncrementCapture(Team(2), 20, 2);
    EXPECT_EQ(slot.CapturingOwner, &Team(2));
}

TEST_F(EconomyTest, MoreTowersTrainFasterAndLetMoreSlugsWait)
{
    struct Case {
        int Towers;
        int FramesToFirst; // a slug takes two seconds with one tower
        int MostInPen;
    };
    // Without a tower no slug ever comes: the loop below gives up after 100 frames and the case
    // expects -1.
    for (const Case c : {Case{0, -1, 0}, Case{1, 20, 3}, Case{2, 14, 5}}) {
        Frame = 0;
        Start();
        for (int i = 0; i < c.Towers; ++i)
            World().Managers.SlugTowers->SpawnTower({.Owner = Left, .SlugData = Kind.get(), .Slot = &Slot(i)});
        Step(10); // built, and the first slug starts in the next frame
        Step();
        int frames = 0;
        while (Left->SlugPen.IsEmpty() && frames < 100) {
            Step();
            ++frames;
        }
        EXPECT_EQ(Left->SlugPen.IsEmpty() ? -1 : frames, c.FramesToFirst) << c.Towers;
        // One tower could train ten slugs in this time. That only 3 or 5 are there shows that the
        // pen's limit holds them back, not the time.
        Step(200);
        EXPECT_EQ(Left->SlugPen.CountSlugs(), c.MostInPen) << c.Towers;
    }
}

// Adds a patch and workers to the economy. Both helpers spawn into the running battle, so Start
// has to come first.
class WorkerTest : public EconomyTest
{
protected:
    WorkerTest()
    {
        Data.Health = 5;
        Data.MoveSpeed = 2;
        Data.GatherSpeed = 1;
        Data.GatherAmount = 30;
    }
    ResourcePatch& Patch(ResourcePatchAmount amount, SimTeam* owner = nullptr)
    {
        return *World().Managers.ResourcePatches->SpawnResourcePatch(
            {.Position = {Fixed(5.5), Fixed(6.5)}, .Amount = amount, .InitialOwner = owner, .InitiallyCaptured = true});
    }
    WorkerAgent& Worker(ResourcePatch& patch)
    {
        WorkerAgent& worker = *World().Managers.Workers->SpawnWorker(Data, *Left);
        // The worker sets out from the nexus, so its first walk is already part of the time.
        worker.Position = NexusOf(1).Position;
        patch.TryAssignWorker(worker);
        return worker;
    }
    WorkerAgentDI Data;
};

TEST_F(WorkerTest, CarriesLoadsToTheNexusUntilThePatchIsEmpty)
{
    Start();
    ResourcePatch& patch = Patch(ResourcePatchAmount::Small);
    Worker(patch);
    const Fixed before = Left->Energy;
    Step(400);
    // The division drops the rest on purpose: 400 frames hold 13 full periods, which pay 39.
    const int income = 3 * (400 / 30);
    EXPECT_EQ(Left->Energy, before + 100 + income);
    EXPECT_TRUE(patch.IsExhausted());
    // The patch holds 100 and a load is 30, so the loads are 30, 30, 30 and 10.
    EXPECT_EQ(EventsOf({SimEventType::ResourcesDesposited}).size(), 4u);
}

TEST_F(WorkerTest, AnInfinitePatchNeverRunsDry)
{
    Start();
    ResourcePatch& patch = Patch(ResourcePatchAmount::Infinite);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(patch.Harvest(9000), 9000);
}

TEST_F(WorkerTest, LosesItsPatchWhenThatIsSetFree)
{
    Start();
    ResourcePatch& patch = Patch(ResourcePatchAmount::Small, &Team(1));
    const WorkerAgent& worker = Worker(patch);
    patch.ClearOwner();
    // The worker ends at once, but it can still be looked at because no frame has ended since.
    EXPECT_FALSE(worker.Body.IsAlive());
    EXPECT_FALSE(patch.IsCaptured);
    EXPECT_TRUE(patch.CanBeCapturedBy(*Left));
}

TEST_F(WorkerTest, LosesItsLifeWithItsPatch)
{
    Start();
    ResourcePatch& patch = Patch(ResourcePatchAmount::Small, &Team(1));
    Worker(patch);
    // A team can't capture what it already owns, and the worker lives on until the other team
    // comes.
    EXPECT_FALSE(patch.TryCapture(*Left));
    EXPECT_TRUE(patch.TryCapture(*Right));
    EXPECT_EQ(patch.NumWorkers(), 0);
    // The patch forgets its workers at once, while their table is only cleared when a frame ends.
    Step();
    EXPECT_EQ(World().Managers.Workers->Table.Count(), 0);
}
