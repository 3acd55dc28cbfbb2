#include "sim/weapons/Arsenal.h"

#include "sim/events/ProjectileEvents.h"
#include "sim/managers/ProjectileManager.h"

using namespace QvSim;

class ProjectileTest : public Arsenal
{
protected:
    SimpleProjectile* Fire(const char* record, const Target& target,
                           ProjectileMovementConfiguration movement = {4, 0, 4})
    {
        const auto data = FromJson<Data::ProjectileDeliveryData>("ProjectileDeliveryData", record);
        const ProjectileDI& projectile = _kinds.emplace_back(*data, 1, Effects);
        return World().Managers.Projectiles->FireProjectile({.Projectile = &projectile,
                                                             .Source = Slot(0).Ref,
                                                             .TeamNumber = 1,
                                                             .Target = target,
                                                             .DamageInputValue = 10,
                                                             .Movement = movement},
                                                            {10, 6});
    }
    static constexpr const char* Dart = R"({"EntityImpact": {"Damage": {"Multiplier": {"Physical": 1}}}})";

private:
    std::deque<ProjectileDI> _kinds;
};

TEST_F(ProjectileTest, LandsExactlyOnItsTargetWithoutOvershooting)
{
    struct Case {
        const char* Name;
        ProjectileMovementConfiguration Movement;
        double FrameSeconds;
        double Distance;
        std::vector<double> Way; // how far it is after each frame
    };
    Start();
    for (const Case& c : {
             Case{"constant speed", {6, 0, 6}, 0.25, 2.875, {1.5, 2.875}},
             Case{"speeds up, but not beyond its greatest speed", {2, 4, 3}, 0.5, 4, {1.5, 3, 4}},
             Case{"is there before it starts", {6, 0, 6}, 0.25, 0, {0}},
         }) {
        const FixedVector2 aim{10 + Fixed(c.Distance), 6};
        SimpleProjectile& projectile = *Fire("{}", Target(aim), c.Movement);
        const EntityRef ref = projectile.Ref;
        for (const double way : c.Way) {
            EXPECT_TRUE(World().Get<SimpleProjectile>(ref)) << c.Name;
            Step(c.FrameSeconds, 1);
            EXPECT_EQ(projectile.Position, (FixedVector2{10 + Fixed(way), 6})) << c.Name;
        }
        EXPECT_FALSE(World().Get<SimpleProjectile>(ref)) << c.Name;
    }
}

TEST_F(ProjectileTest, LeavesItsAreaEffectsEvenWhenTheTargetIsGone)
{
    Start();
    UnitAgent& target = PutDummy(*Right, 12, 6);
    UnitAgent& neighbour = PutDummy(*Right, 13, 6);
    UnitAgent& friendly = PutDummy(*Left, 11, 6);
    Fire(R"({"EntityImpact": {"Damage": {"Multiplier": {"Physical": 1}}},
             "AreaImpact": {"Targets": {}, "Damage": {"BaseValue": {"Fire": 5}, "Multiplier": {}}},
             "Dispenser": {"Targets": {}, "Effect": {"ResId": "mud", "Elements": []}}})",
         Target(target));
    target.Despawn({});
    Step(10);
    EXPECT_EQ(neighbour.Body.Health, 995);
    EXPECT_EQ(friendly.Body.Health, 1000);
    using enum SimEventType;
    EXPECT_EQ(EventsOf({EffectDispenserSpawned, ProjectileCollided}),
              (std::vector{EffectDispenserSpawned, ProjectileCollided}));
}

TEST_F(ProjectileTest, FliesToWhereItsTargetWasLastSeen)
{
    Start();
    UnitAgent& target = PutDummy(*Right, 12, 6);
    Fire(Dart, Target(target));
    target.Position = {10, 9};
    Step(0.25, 1);
    target.Despawn({});
    World().Events.ClearEvents();
    Step(0.25, 10);
    for (const SimEvent* event : World().Events.AllEvents())
        if (const auto* hit = event->As<ProjectileCollidedEvent>())
            EXPECT_EQ(hit->TargetPosition, (FixedVector2{10, 9}));
    EXPECT_EQ(Count(SimEventType::ProjectileCollided), 1);
}

TEST_F(ProjectileTest, PutsItsEffectOnASlugBeforeItHurtsIt)
{
    Start();
    Dummy.SelfStats.MaxHealth.SetBaseValue(5);
    UnitAgent& slug = PutDummy(*Right, 12, 6);
    Fire(R"({"EntityImpact": {"EffectLingerSeconds": 3, "Effect": {"ResId": "cold", "Elements": []},
                              "Damage": {"Multiplier": {"Cold": 1}}}})",
         Target(slug));
    Step(10);
    using enum SimEventType;
    EXPECT_EQ(EventsOf({SlugAddedStatusEffect, SlugTookDamage, SlugDestroyed}),
              (std::vector{SlugAddedStatusEffect, SlugTookDamage, SlugDestroyed}));
    EXPECT_TRUE(slug.StatusEffects.HasEffect(Slot(0).Ref));
}

TEST_F(ProjectileTest, TakesEffectAtOnceOnASlugThatAimsAtItself)
{
    Start();
    Dummy.SelfStats.Defense.SetBaseValue(5);
    UnitAgent& slug = PutDummy(*Left, 12, 6);
    const auto data = FromJson<Data::ProjectileDeliveryData>(
        "ProjectileDeliveryData", R"({"EntityImpact": {"Damage": {"Multiplier": {"Fire": 3}}},
            "AreaImpact": {"Targets": {"Factions": "Allies"}, "Damage": {"Multiplier": {"Cold": 3}}}})");
    const ProjectileDI projectile(*data, 1, Effects);
    ProjectileLauncher launcher;
    launcher.Configure(&projectile, slug, 1, slug.Stats.Attack, World());
    launcher.Launch(slug);
    EXPECT_EQ(slug.Body.Health, 1000 - 9 - (9 - 5)) << "only what comes from the area meets a defense";
    EXPECT_EQ(Count(SimEventType::ProjectileFired), 0);
}

TEST_F(ProjectileTest, FliesNoMoreThanTheTableHolds)
{
    Start();
    for (int i = 0; i < SimpleProjectile::PoolSize; ++i)
        EXPECT_TRUE(Fire("{}", Target({20, 6})));
    World().Events.ClearEvents();
    EXPECT_FALSE(Fire("{}", Target({20, 6})));
    EXPECT_FALSE(World().Events.HasEvents());
}
