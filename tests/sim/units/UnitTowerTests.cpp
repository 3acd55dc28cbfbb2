#include "sim/units/Battlefield.h"

#include "sim/entities/TowerSlot.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/SlugTowerManager.h"

using namespace QvSim;

class UnitTowerTest : public Battlefield
{
protected:
    UnitTowerTest()
    {
        Document.slots = {{{5, 5}, 1, "", false, false, 0}};
        for (const int cost : {4, 6})
            Kind->Upgrades.Levels.push_back(
                {static_cast<int>(Kind->Upgrades.Levels.size()) + 1,
                 cost,
                 {SlugUpgradeElementStatDI{UnitUpgradeStatType::Attack, StatFunctionType::Multiply, 2}}});
    }
    TowerSlot& Slot() { return World().Managers.BuildSlots->Table[0]; }
    UnitTower& Build() { return *World().Managers.SlugTowers->SpawnTower({Left, Kind.get(), &Slot()}); }
};

TEST_F(UnitTowerTest, TakesOrdersOnceItIsBuiltAndKeepsThreeWaiting)
{
    Start();
    UnitTower& tower = Build();
    EXPECT_FALSE(tower.TryQueueSlugToTrain());
    Step(10);
    for (int order = 0; order < 4; ++order)
        EXPECT_TRUE(tower.TryQueueSlugToTrain()) << order;
    EXPECT_FALSE(tower.TryQueueSlugToTrain());
    EXPECT_EQ(tower.Queue.NumQueued, 3);

    Left->SlugKinds.clear(); // no steady training beside the orders
    Step(20);
    EXPECT_EQ(Left->SlugPen.CountSlugs(), 2);
    EXPECT_EQ(tower.Queue.NumQueued, 2);
    EXPECT_EQ(tower.Queue.SecondsRemaining(), 2) << "the next batch starts in full";
}

TEST_F(UnitTowerTest, StartsAtTheRankOfItsOwner)
{
    Start();
    Left->TryGetProgress(*Kind)->Upgrades.ApplyNextUpgrade();
    World().Events.ClearEvents();
    UnitTower& tower = Build();
    using enum SimEventType;
    EXPECT_EQ(EventsOf({SlugTowerSpawned, SlugTowerUpgradeResearched}),
              (std::vector{SlugTowerSpawned, SlugTowerUpgradeResearched}));
    EXPECT_EQ(tower.Upgrades.NumLevelsUpgraded, 1);
    EXPECT_EQ(tower.Upgrades.Stats.Attack.CombinedValue(), 6);
    tower.Upgrades.ApplyNextUpgrade();
    tower.Upgrades.ApplyNextUpgrade();
    EXPECT_EQ(tower.Upgrades.NumLevelsUpgraded, 2) << "there are no more";
    for (const int attack : {6, 3, 3}) {
        tower.Upgrades.ApplyPreviousUpgrade();
        EXPECT_EQ(tower.Upgrades.Stats.Attack.CombinedValue(), attack);
    }
    EXPECT_EQ(tower.Upgrades.NumLevelsUpgraded, 0);
}

TEST_F(UnitTowerTest, LosesItsSlotInBattleButNotWhenSold)
{
    Start();
    Build().Destroy();
    EXPECT_FALSE(Slot().HasTower());
    EXPECT_EQ(Slot().CapturingOwner, Left->CurrentTeam);
    Step();
    UnitTower& tower = Build();
    EXPECT_EQ(World().Managers.SlugTowers->SpawnTower({Left, Kind.get(), &Slot()}), nullptr) << "the slot is taken";
    tower.Body.ReceiveDamage(Damage(100, 0, 0, 0, 0, 0));
    EXPECT_EQ(Slot().CapturingOwner, nullptr);
    Step();
    EXPECT_EQ(World().Managers.SlugTowers->Table.Count(), 0);
}
