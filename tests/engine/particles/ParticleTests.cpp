/*
 * Follows a parent and a child particle system from Play through StopEmitting to Clear, without
 * variation, so that the counts after the steps can be worked out.
 */
#include "engine/TestEngine.h"
#include "engine/particles/ParticleSystem.h"
#include <gtest/gtest.h>

TEST(Particles, LiveOutTheirTimeWhenEmittingStops)
{
    Engine engine(TestOptions());
    ParticleSystem* parent = nullptr;
    ParticleSystem* child = nullptr;
    engine.Scenes.Open("World", [&](Scene& scene) {
        SceneObject& object = scene.AddObject("Effect");
        parent = &object.Add<ParticleSystem>(ParticleSettings{.Rate = 100, .Most = 30, .Variation = 0});
        child = &object.AddChild("Smoke").Add<ParticleSystem>(ParticleSettings{.Rate = 0, .Burst = 5, .Variation = 0});
        for (ParticleSystem* system : {parent, child}) {
            system->StartLifetime = 0.5f;
            system->PlaysOnAwake = false;
        }
        parent->IsLooping = true;
    });
    engine.Step(0.1);
    EXPECT_FALSE(parent->IsAlive());

    parent->Play();
    EXPECT_EQ(child->Count(), 5);
    // 100 a second gives 20 here and would give 40 after the next step, but Most holds it at 30.
    engine.Step(0.2);
    EXPECT_EQ(parent->Count(), 20);
    engine.Step(0.2);
    EXPECT_EQ(parent->Count(), 30); // no more at once

    parent->StopEmitting();
    // Now 0.6 s after Play, the child's burst has outlived its 0.5 s, but the parent's later
    // particles have not. Those came by 0.4 s at the latest and are gone by 0.9 s, before the next
    // step ends at 1 s.
    engine.Step(0.2);
    EXPECT_EQ(child->Count(), 0);
    EXPECT_GT(parent->Count(), 0);
    EXPECT_TRUE(parent->IsAlive());
    engine.Step(0.4);
    EXPECT_FALSE(parent->IsAlive());

    parent->Play();
    // Reaches the child too, whose new burst would otherwise still be there.
    parent->Clear();
    EXPECT_EQ(child->Count(), 0);
}
