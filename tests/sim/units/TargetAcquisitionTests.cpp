#include "sim/units/Battlefield.h"

#include "sim/entities/Nexus.h"
#include "sim/entities/TowerSlot.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/SlugTowerManager.h"

using namespace QvSim;

class TargetAcquisitionTest : public Battlefield
{
protected:
    TargetAcquisition Watch(BaseEntity& owner, SubjectFilterFlags subjects, bool activelyReacquire = false,
                            TargetConditionalFilterFlags conditions = {})
    {
        TargetAcquisition targeting;
        targeting.Configure({1, Targeting(subjects, FactionFilterFlags::Enemies, conditions), activelyReacquire}, owner,
                            World());
        return targeting;
    }
    static constexpr auto Slugs = SubjectFilterFlags::Agents;
    static constexpr auto Structures = SubjectFilterFlags::Structures;
};

TEST_F(TargetAcquisitionTest, HoldsItsTargetUnlessItLooksForTheNearestEveryFrame)
{
    Start();
    UnitAgent& owner = Guard(*Left, 10, 6);
    UnitAgent& far = Guard(*Right, 14, 6);
    TargetAcquisition holding = Watch(owner, Slugs);
    TargetAcquisition switching = Watch(owner, Slugs, true);
    holding.Update(4);
    switching.Update(4);
    EXPECT_EQ(holding.TargetEntity, far.Ref) << "exactly at the range still counts";
    const UnitAgent& near = Guard(*Right, 12, 6);
    holding.Update(4);
    switching.Update(4);
    EXPECT_EQ(holding.TargetEntity, far.Ref);
    EXPECT_EQ(switching.TargetEntity, near.Ref);

    // The radii of both are taken off the squared distance.
    far.Position.X = Fixed(14.09);
    holding.Update(4);
    EXPECT_EQ(holding.TargetEntity, far.Ref);
    far.Position.X = Fixed(14.11);
    holding.Update(4);
    EXPECT_FALSE(holding.HasTarget());
    holding.Update(4);
    EXPECT_EQ(holding.TargetEntity, near.Ref);
}

TEST_F(TargetAcquisitionTest, PrefersSlugsToTowersAndTowersToTheNexus)
{
    Document.slots = {{{36, 6}, 2, "", false, false, 0}};
    Start();
    UnitAgent& owner = Guard(*Left, 37, 6);
    TargetAcquisition targeting = Watch(owner, Slugs | Structures, true);
    targeting.Update(10);
    EXPECT_EQ(targeting.TargetEntity, Right->CurrentTeam->AssignedNexus->Ref);
    TowerSlot& slot = World().Managers.BuildSlots->Table[0];
    const UnitTower& tower = *World().Managers.SlugTowers->SpawnTower({Right, Kind.get(), &slot});
    targeting.Update(10);
    EXPECT_EQ(targeting.TargetEntity, tower.Ref);
    const UnitAgent& slug = Guard(*Right, 30, 6);
    targeting.Update(10);
    EXPECT_EQ(targeting.TargetEntity, slug.Ref);
}

TEST_F(TargetAcquisitionTest, LosesAFrameToEveryDyingSlugThatIsNearest)
{
    Start();
    UnitAgent& owner = Guard(*Left, 10, 6);
    UnitAgent& dying = Guard(*Right, 11, 6);
    const UnitAgent& next = Guard(*Right, 12, 6);
    dying.TakeDamage(Damage(100, 0, 0, 0, 0, 0));
    TargetAcquisition targeting = Watch(owner, Slugs);
    targeting.Update(4);
    EXPECT_FALSE(targeting.HasTarget());
    World().Managers.Units->ReadyToDie(dying);
    targeting.Update(4);
    EXPECT_EQ(targeting.TargetEntity, next.Ref);
}

TEST_F(TargetAcquisitionTest, AsksForTheHealthThatItWants)
{
    Start();
    UnitAgent& owner = Guard(*Left, 10, 6);
    UnitAgent& target = Guard(*Right, 11, 6);
    target.Body.MaxHealth = 10;
    using enum TargetConditionalFilterFlags;
    struct Case {
        TargetConditionalFilterFlags Condition;
        int Health;
        bool Passes;
    };
    for (const Case& c : {Case{NotFullHealth, 10, false}, Case{NotFullHealth, 9, true}, Case{LowHealth, 3, false},
                          Case{LowHealth, 2, true}}) {
        target.Body.Health = c.Health;
        TargetAcquisition targeting = Watch(owner, Slugs, false, c.Condition);
        targeting.Update(4);
        EXPECT_EQ(targeting.HasTarget(), c.Passes) << c.Health;
    }
}
