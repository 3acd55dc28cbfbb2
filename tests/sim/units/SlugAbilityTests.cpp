#include "sim/units/Battlefield.h"

#include "sim/entities/Nexus.h"
#include "sim/events/SlugEvents.h"

using namespace QvSim;

class SlugAbilityTest : public Battlefield
{
protected:
    static constexpr auto Agents = SubjectFilterFlags::Agents;

    // For each use of an ability by the slug, the frame and which one it was.
    std::vector<std::pair<std::int64_t, std::size_t>> WatchUses(const UnitAgent& slug, int frames)
    {
        std::vector<std::pair<std::int64_t, std::size_t>> uses;
        for (int i = 0; i < frames; ++i) {
            World().Events.ClearEvents();
            Step();
            for (const SimEvent* event : World().Events.AllEvents())
                if (const auto* use = event->As<SlugUsedAbilityEvent>(); use && use->Unit == &slug)
                    uses.emplace_back(Frame, use->Ability - slug.Abilities.All().data());
        }
        return uses;
    }
};

TEST_F(SlugAbilityTest, TakesTurnsWithTheOthersOfTheSlug)
{
    Kind->AddAbility(Agents);
    Start();
    Fighter harmless("harmless");
    harmless.Abilities.clear();
    Guard(*Right, 11, 6, &harmless).Body.Configure(1000);
    // Each cools down for a second, first of all, and after each use all pause for half a second.
    EXPECT_EQ(WatchUses(Guard(*Left, 10, 6), 26),
              (std::vector<std::pair<std::int64_t, std::size_t>>{{10, 0}, {15, 1}, {20, 0}, {25, 1}}));
}

TEST_F(SlugAbilityTest, WaitsForItsActivationTarget)
{
    Kind->Abilities[0].Targets = Targeting(SubjectFilterFlags::Self, FactionFilterFlags::Allies, {});
    Kind->Abilities[0].ActivationTargets = Targeting(Agents, FactionFilterFlags::Enemies, {});
    Start();
    UnitAgent& slug = Guard(*Left, 10, 6);
    EXPECT_TRUE(WatchUses(slug, 30).empty());
    Fighter harmless("harmless");
    harmless.Abilities.clear();
    const UnitAgent& enemy = Guard(*Right, 12, 6, &harmless);
    EXPECT_FALSE(WatchUses(slug, 5).empty());
    const SlugAbility& ability = slug.Abilities.All().front();
    EXPECT_TRUE(ability.IsSelfTarget());
    EXPECT_TRUE(ability.HasEnemyActivationTarget());
    EXPECT_EQ(ability.ActivationTarget(), enemy.Ref);
    EXPECT_FALSE(slug.Abilities.HasEnemyTarget()) << "what helps itself chases nobody";
}

TEST_F(SlugAbilityTest, ChasesTheTargetOfTheFirstAbilityThatHasOne)
{
    Kind->AddAbility(Agents);
    Kind->Abilities[0].Targets.Subjects = SubjectFilterFlags::Structures;
    Kind->Abilities[0].MinTargetAcquireRange = 8;
    Start();
    const UnitAgent& slug = Guard(*Left, 31.5, 6.5);
    const UnitAgent& near = Guard(*Right, 31.5, 8.5);
    Step();
    EXPECT_EQ(slug.Abilities.EnemyTarget, Right->CurrentTeam->AssignedNexus->Ref);
    EXPECT_FALSE(slug.Abilities.InFireRangeOfEnemyTarget);
    EXPECT_EQ(slug.Abilities.All()[1].Targeting.TargetEntity, near.Ref);
    const Fixed distance = 38 - slug.Position.X;
    Step(10);
    EXPECT_LT(38 - slug.Position.X, distance - 1);
}
