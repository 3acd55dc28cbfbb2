/*
 * Plays sounds through the engine and checks them in two ways: by the mixer's count of playing
 * sounds and by the level of a mixed sample. The test clip lasts one second at a constant level,
 * so steps of 0.6 and 1.2 decide whether it is still playing. Ordinary one-shots are dropped
 * shortly after a scene is loaded, which is why tests step 3 seconds first; Answer is exempt from
 * this.
 */
#include "engine/TestEngine.h"
#include "engine/draw/SpriteRenderer.h"
#include "spare/engine/AudioPlayer.h"
#include "spare/engine/SoundEffect.h"
#include <gtest/gtest.h>

struct SoundEffects : testing::Test {
    SoundEffects()
    {
        Engine.Scenes.Open("Field",
                           [](Scene& scene) { scene.AddObject("Camera").Add<Camera>().Aim({0, 0, -20}, {0, 0, 1}); });
        Engine.Step(0.01);
    }
    float Hear()
    {
        // Mixes 480 frames of two channels; index 900 is the first channel of frame 450, near the
        // end of the block.
        std::vector<float> samples(2 * 480);
        Engine.Mixer.Mix(samples.data(), 480);
        return samples[900];
    }

    ::Engine Engine{TestOptions()};
    // 1000 samples at a rate of 1000 last one second, and 16384 of 32768 is a level of 0.5.
    SoundEffectData Effect{
        .AudioClip = std::make_shared<const AudioClip>(AudioClip{1000, 1, std::vector<std::int16_t>(1000, 16384)})};
};

TEST_F(SoundEffects, AreSilentWhileASceneSettlesAndFollowTheSwitch)
{
    Engine.SoundEffects.PlayOneShot(Effect, {});
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 0);
    Engine.Step(3);
    Engine.SoundEffects.PlayOneShot(Effect, {});
    EXPECT_NEAR(Hear(), 0.5f, 0.01f);

    Engine.Mixer.SetDecibels("SoundEffectVol", -80);
    Engine.Step(0.01);
    // This block is thrown away, so the check falls on one mixed wholly after the change. At -80
    // decibels 0.5 becomes 0.00005.
    Hear();
    EXPECT_NEAR(Hear(), 0, 0.001f);
    SoundEffectData stinger = Effect;
    stinger.MixerOverride = "BackgroundMusic";
    Engine.SoundEffects.PlayOneShot(stinger, {});
    EXPECT_NEAR(Hear(), 0.5f, 0.01f) << "another group";
    Engine.Step(1.2);
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 0);
}

// A purchase sounds like coins, not like coins and a click.
TEST_F(SoundEffects, AnswerAPressAtOnceAndWithOneSound)
{
    Engine.SoundEffects.Answer(Effect.AudioClip);
    // A second answer in the same frame adds nothing, so the level stays at 0.5.
    Engine.SoundEffects.Answer(Effect.AudioClip);
    EXPECT_NEAR(Hear(), 0.5f, 0.01f) << "although the scene was only just loaded";
    Engine.Step(0.01);
    Engine.SoundEffects.Answer(Effect.AudioClip);
    Hear();
    EXPECT_GT(Hear(), 0.6f) << "another press";
}

TEST_F(SoundEffects, BeginAnewWhenRecycledAndOverlapOtherwise)
{
    Engine.Step(3);
    Engine.SoundEffects.PlayOneShot(Effect, {});
    Engine.SoundEffects.PlayOneShot(Effect, {});
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 2);
    Engine.Step(1.2);
    Engine.SoundEffects.PlayOneShot(Effect, {}, true);
    Engine.Step(0.6);
    // Recycling restarts the sound with 0.4 seconds left to play. Without the restart it would be
    // over at 1.2; with it one sound is still playing then, and ends a second after the restart.
    Engine.SoundEffects.PlayOneShot(Effect, {}, true);
    Engine.Step(0.6);
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 1);
    Engine.Step(0.6);
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 0);
}

TEST_F(SoundEffects, TellWhenTheyHaveEndedAndLoopUntilTheyAreTold)
{
    Engine.Step(3);
    const Task<> first = Engine.SoundEffects.PlayToEnd(Effect, {});
    const auto loop = Engine.SoundEffects.RequestLoop(Effect);
    Engine.Step(0.6);
    EXPECT_FALSE(first.HasEnded());
    Engine.Step(0.6);
    EXPECT_EQ(first.Status(), TaskStatus::Completed);
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 1);
    // Finish cuts the loop off: its second pass had another 0.8 seconds to go, yet 0.1 later it is
    // gone.
    loop->Finish();
    Engine.Step(0.1);
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 0);
}

TEST_F(SoundEffects, SoundWhenTheirObjectAppearsAndLaterOnlyWhileItIsSeen)
{
    Engine.Step(3);
    Scene& scene = *Engine.Scenes.Find("Field");
    SceneObject& object = scene.AddObject("Tower");
    object.Add<SpriteRenderer>(Engine.Assets.Get<Picture>("SlugIcons/slug_cinder")).Object().SetPosition({900, 0, 0});
    // The data is filled in before the component starts, so the sound can play as the object
    // appears, even at X = 900 where the camera does not see it.
    auto& sound = object.AddWith<SoundEffect>([this](SoundEffect& made) {
        made.SoundEffectData = Effect;
        made.SoundEffectData.SpatialBlend = 0;
    });
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 1);
    Engine.Step(1.2);
    sound.PlayOneShot();
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 0) << "out of sight";
    object.SetPosition({0, 0, 0});
    Engine.Step(0.1);
    sound.PlayOneShot();
    EXPECT_EQ(Engine.Mixer.PlayingCount(), 1);
    EXPECT_ANY_THROW(SoundEffectGroup().RandomSoundEffect());
}

TEST_F(SoundEffects, OfAPlayerTellWhenEachHasEnded)
{
    AudioPlayer& player = AddAudioPlayer(Engine.Scenes.Find("Field")->AddObject("Place"), 0.5f);
    // The clip's 0.5 times the player's 0.5 gives 0.25.
    const Task<> clip = player.PlayAudioClip(Effect.AudioClip);
    EXPECT_NEAR(Hear(), 0.25f, 0.01f);
    Engine.Step(0.5);
    EXPECT_FALSE(clip.HasEnded());
    Engine.Step(0.6);
    Engine.Step(0.1);
    EXPECT_EQ(clip.Status(), TaskStatus::Completed);
}
