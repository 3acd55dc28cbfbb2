#include "arena/effects/ArenaEffects.h"
#include "arena/effects/ManagedEffect.h"
#include "arena/views/ViewTest.h"

TEST_F(ViewTest, AnEffectGoesOnUntilItIsToldToFinishAndEndsWithItsLastPart)
{
    Scene& scene = *Engine.Scenes.Find("Views");
    const auto& bursts = scene.Services().Get<ArenaBursts>();
    const auto countOf = [&bursts](const char* kind) {
        return bursts.Object().Find(kind)->Get<ParticleSystem>()->Count();
    };
    Effect effect(nullptr, Colors::White, bursts);
    effect.Parts = {{.Every = 0.1f, .Particles = Burst::Steam, .Number = 1, .Size = 1},
                    {.After = 0.55f, .Particles = Burst::Heart, .Number = 3, .Size = 1}};
    auto& playing = scene.AddObject("Effect").Add<ManagedEffect>();
    playing.Begin(effect);
    for (int i = 0; i < 4; ++i)
        Engine.Step(0.1);
    const int steam = countOf("steam");
    EXPECT_GE(steam, 3);
    EXPECT_EQ(countOf("heart"), 0);

    playing.Finish();
    EXPECT_FALSE(playing.HasEnded()) << "one part is still to come";
    for (int i = 0; i < 3; ++i)
        Engine.Step(0.1);
    EXPECT_EQ(countOf("steam"), steam);
    EXPECT_EQ(countOf("heart"), 3);
    EXPECT_TRUE(playing.HasEnded());
}

TEST_F(ViewTest, EffectsOfTheGameAreThere)
{
    const auto& effects = Engine.Scenes.Find("Views")->Services().Get<ArenaEffects>();
    for (const char* id : {"slugfx_slugdrop", "slugfx_recall"})
        EXPECT_TRUE(effects.SlugEffects.TryGet(id)) << id;
    for (const char* id : {"extractor_home", "extractor_away"})
        EXPECT_TRUE(effects.BuildingEffects.TryGet(id)) << id;
    EXPECT_GT(effects.OfProjectile("proj_unknown").Size, 0);
}
