/*
 * Tries several separate simulation parts: projectile movement towards a unit or a point, a
 * group's line formation, a stat made of damage multipliers, and a container keyed by type. The
 * first two need a started Battlefield, the others stand alone.
 */
#include "sim/units/Battlefield.h"
#include "spare/sim/DamageMultiplierStat.h"
#include "spare/sim/DependencyContainer.h"
#include "spare/sim/LinesFormation.h"
#include "spare/sim/SimpleProjectileMovement.h"
#include "spare/sim/TypedTarget.h"

using namespace QvSim;

class BattlePartTest : public Battlefield
{
};

TEST_F(BattlePartTest, AnythingCanFlyAfterATargetAndWaitsWhenThatIsGone)
{
    Start();
    UnitAgent& target = Guard(*Right, 20, 6);
    UnitAgent& flying = Guard(*Left, 10, 6);
    const TypedTarget<UnitAgent> aim(target);
    SimpleProjectileMovement movement;
    // At a speed of 4, one second brings the flyer from x = 10 to 14, still short of the target at
    // 20.
    movement.Configure(flying, Target(target), ProjStats::ConstantSpeed(4), World());
    movement.UpdateMovement(1);
    EXPECT_EQ(flying.Position, (FixedVector2{14, 6}));
    EXPECT_EQ(aim.Position(World()), target.Position);

    // The target's reference no longer leads to a unit after this, so the aim has no position and
    // the flyer stays at 14.
    World().Managers.Units->Table.RecycleNow(target.Ref);
    movement.UpdateMovement(1);
    EXPECT_EQ(flying.Position, (FixedVector2{14, 6}));
    EXPECT_EQ(aim.Position(World()), std::nullopt);

    // The point is 2 away and the step would be 4, so the flyer has to stop at 16 and not run on
    // to 18.
    movement.Configure(flying, Target(FixedVector2{16, 6}), ProjStats::ConstantSpeed(4), World());
    movement.UpdateMovement(1);
    EXPECT_TRUE(movement.HasHitTarget());
    EXPECT_EQ(flying.Position, (FixedVector2{16, 6}));
}

TEST_F(BattlePartTest, AGroupCouldStandInLines)
{
    Start();
    UnitGroup& group = Group(*Left, 4);
    EXPECT_EQ(Nav::FormationOf(Group(*Left, 0)).WorldPositions().size(), 0u);
    group.SpawnNormal({10, 6}, {20, 6});
    EXPECT_EQ(Nav::FormationOf(group).WorldPositions().size(), 4u);
}

TEST(DamageMultiplierStat, ChangesEachKindOfDamageByItself)
{
    DamageMultiplierStat stat(StatType::Resistances);
    stat.SetBaseValue(DamageMultiplier::One);
    DamageMultiplier half = DamageMultiplier::One;
    half.Fire = Fixed(0.5);
    DamageMultiplier more;
    more.Fire = more.Cold = 1;
    stat.TryAddMod({StatFunctionType::Add, more});
    stat.TryAddMod({StatFunctionType::Multiply, half});
    // The multiplier acts on the base and the sum comes on top, whatever the order of the calls: 1
    // * 0.5 + 1 = 1.5. Adding first would give (1 + 1) * 0.5 = 1.
    EXPECT_EQ(stat.CombinedValue().Fire, Fixed(1.5));
    EXPECT_EQ(stat.CombinedValue().Cold, 2);
    EXPECT_EQ(stat.CombinedValue().Physical, 1);
}

TEST(DependencyContainer, HoldsOneValueOfEachType)
{
    DependencyContainer container;
    container.Set(3);
    // A second value of the same type replaces the first. For a type that was not set, TryGet
    // gives null and Get a default value.
    container.Set(4);
    container.Set(std::string("words"));
    EXPECT_EQ(container.Get<int>(), 4);
    EXPECT_EQ(*container.TryGet<std::string>(), "words");
    EXPECT_EQ(container.TryGet<double>(), nullptr);
    EXPECT_EQ(container.Get<double>(), 0);
}
