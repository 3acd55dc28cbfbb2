#include "sim/weapons/Arsenal.h"

#include "sim/managers/DefenseTowerManager.h"

using namespace QvSim;

class DefenseTowerTest : public Arsenal
{
protected:
    DefenseTower& Build(const char* record)
    {
        ReadRecord(Spire, FromJson<Data::DefenseTowerData>("DefenseTowerData", record), 1, Effects);
        return *World().Managers.DefenseTowers->Spawn({&Spire, &Slot(0)}, *Left);
    }
    ISimBuildingInstanceData Spire;

    static constexpr const char* Shooter = R"({
        "ResId": "spire", "TowerBuildTime": 0.5,
        "Stats": [{"Level": 1, "Health": 200, "Attack": 4, "Defense": 3}],
        "Abilities": [
            {"Range": 4, "CooldownSeconds": 1, "Projectile":
                {"Speed": 100, "EntityImpact": {"Damage": {"Multiplier": {"Cold": 1}}}}},
            {"Range": 30, "CooldownSeconds": 0.1, "Projectile": {"Speed": 100}}
        ],
        "Upgrades": [
            {"Cost": 5, "Elements": [
                {"Element_type": "DefenseTowerUpgradeElementStatData",
                 "Element": {"Stat": "Health", "Function": "Add", "Value": 50}},
                {"Element_type": "DefenseTowerUpgradeElementStatData", "Element": {"Stat": "Attack", "Value": 1.5}}]}
        ]
    })";
};

TEST_F(DefenseTowerTest, ShootsOnTheFirstFrameAtWhichItHasCooledDown)
{
    struct Case {
        double FrameSeconds;
        std::vector<int> Shots; // by the update of the finished tower
    };
    Start();
    PutDummy(*Right, 12, 5);
    for (const Case& c : {Case{0.25, {4, 8, 12}}, Case{0.375, {3, 6, 9, 12}}}) {
        DefenseTower& tower = Build(Shooter);
        while (!tower.ConstructionOperation.IsComplete)
            Step(c.FrameSeconds, 1);
        std::vector<int> shots;
        for (int update = 1; update <= 12; ++update) {
            World().Events.ClearEvents();
            Step(c.FrameSeconds, 1);
            if (Count(SimEventType::DefenseTowerUsedAbility) > 0)
                shots.push_back(update);
        }
        EXPECT_EQ(shots, c.Shots);
        tower.Destroy();
        Step();
    }
}

TEST_F(DefenseTowerTest, ShootsAtOnceWhenSomebodyComesAfterALongWait)
{
    Start();
    DefenseTower& tower = Build(Shooter);
    Step(30);
    EXPECT_FALSE(tower.Ability.Targeting.HasTarget());
    UnitAgent& slug = PutDummy(*Right, 12, 5);
    Step();
    EXPECT_EQ(slug.Body.Health, 996);
    EXPECT_TRUE(tower.Ability.InRangeOfTarget());
}

TEST_F(DefenseTowerTest, UpgradesRaiseHealthAndLaterShots)
{
    Start();
    DefenseTower& tower = Build(Shooter);
    tower.TakeDamage(Damage(43, 43, 1, 0, 0, 0)); // 3 less of each, but not of the last
    EXPECT_EQ(tower.Body.Health, 119);
    World().Events.ClearEvents();
    tower.ApplyNextUpgrade();
    EXPECT_EQ(tower.Body.Health, 169);
    EXPECT_EQ(tower.Body.MaxHealth, 250);
    EXPECT_EQ(tower.Upgrades.Stats.Attack.CombinedValue(), 6);
    using enum SimEventType;
    EXPECT_EQ(EventsOf({DefenseTowerUpgradeResearched, DefenseTowerMaxHealthChanged}),
              (std::vector{DefenseTowerUpgradeResearched, DefenseTowerMaxHealthChanged}));

    EXPECT_FALSE(tower.Upgrades.HasUpgradeLevelsRemaining());
    tower.ApplyNextUpgrade();
    EXPECT_EQ(tower.Body.MaxHealth, 250);
}

TEST_F(DefenseTowerTest, OnlyADestroyedOneLeavesItsSlotToOthers)
{
    Start();
    Step(); // so that the slots belong to their teams for a while
    DefenseTower& sold = Build(Shooter);
    EXPECT_EQ(Slot(0).DefenseTowerRef, sold.Ref);
    sold.Destroy();
    EXPECT_FALSE(Slot(0).HasTower());
    EXPECT_EQ(Slot(0).CapturingOwner, Left->CurrentTeam);
    Step();

    DefenseTower& fallen = Build(Shooter);
    World().Events.ClearEvents();
    fallen.TakeDamage(Damage(900, 0, 0, 0, 0, 0));
    fallen.Destroy(); // too late: it is gone already
    EXPECT_EQ(Slot(0).CapturingOwner, nullptr);
    EXPECT_EQ(Count(SimEventType::DefenseTowerDestroyed), 1);
}

TEST_F(DefenseTowerTest, WithoutAbilityItNeverShootsWhateverStoodThereBefore)
{
    Start();
    Build(Shooter).Destroy();
    Step();
    PutDummy(*Right, 12, 5);
    Build(R"({"ResId": "wall", "Stats": [{"Health": 10}]})");
    Step(100);
    EXPECT_EQ(Count(SimEventType::ProjectileFired), 0);
}
