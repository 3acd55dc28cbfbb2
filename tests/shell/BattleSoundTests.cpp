/*
 * Records what the mixer gives out during a battle and judges it by numbers: how far single sounds
 * stand above a crowd, whether beginnings fall into a beat, and what the switches and the pause
 * leave over. Listen steps the engine, fills Heard with raw samples and returns the loudness by
 * tenths of a second. Whoever needs the samples must read Heard before the next Listen clears it.
 * Some calls drop the result just to let a fade or an old sound pass.
 */
#include "engine/sound/SoundSwitches.h"
#include "shell/TestGame.h"
#include "sim/players/PlayerList.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <complex>

using namespace QvSim;

// Listens to all that the speakers would play.
struct BattleSound : testing::Test, TestGame {
    BattleSound()
    {
        for (const char* value : {"BackgroundVol", "SoundEffectVol"}) // whatever this machine's player has switched off
            Engine.Mixer.SetDecibels(value, 0);
        WaitForBattle();
        Play(3); // the first seconds are silent
    }

    // A hundred slugs from each side.
    void BeginCrowdedFight()
    {
        for (const auto& player : World().Players->AllPlayers())
            SendSlugs(*player, 100);
        Play(14);
    }

    // In decibels, of each tenth of the next seconds.
    std::vector<float> Listen(double seconds)
    {
        Heard.clear();
        Engine.Mixer.Recording = &Heard;
        for (double passed = 0; passed < seconds; passed += 1 / 30.0)
            Engine.Step(1 / 30.0);
        Engine.Mixer.Recording = nullptr;
        // Two samples belong to each moment, one for each channel; a rate of 48000 would give 9600
        // samples in a tenth.
        constexpr std::size_t tenth = 2 * AudioMixer::Rate / 10;
        std::vector<float> loudness;
        // A rest shorter than a tenth is dropped, so listening for less gives an empty list, which
        // Middle cannot take.
        for (std::size_t at = 0; at + tenth <= Heard.size(); at += tenth) {
            float power = 0;
            for (std::size_t i = at; i < at + tenth; ++i)
                power += Heard[i] * Heard[i];
            // The small addend keeps the logarithm finite: full silence gives -90, a steady 1.0
            // gives 0.
            loudness.push_back(10 * std::log10(power / tenth + 1e-9f));
        }
        return loudness;
    }
    static float Middle(std::vector<float> values)
    {
        std::ranges::sort(values);
        return values[values.size() / 2];
    }

    std::vector<float> Heard;
};

TEST_F(BattleSound, KeepsWhatMattersAboveTheCrowd)
{
    BeginCrowdedFight();
    const float crowd = Middle(Listen(5));
    EXPECT_GT(crowd, -30) << "they fight";
    const auto pressed = std::ranges::count_if(Heard, [](float sample) { return std::abs(sample) > 0.8f; });
    EXPECT_LT(double(pressed) / double(Heard.size()), 0.001) << "of all samples meet the ceiling";

    struct Matters {
        const char* Sound;
        float Decibels;
    };
    for (const auto& [sound, above] :
         {Matters{"nexus_hit", 6}, Matters{"alert", 6}, Matters{"nexus_bursts", 6}, Matters{"build_done", 4},
          Matters{"upgrade", 4}, Matters{"ability_offense", 4}, Matters{"ability_support", 4},
          Matters{"ability_recovery", 4}, Matters{"ability_utility", 4}}) {
        const auto clip = Engine.Assets.Get<AudioClip>(std::string("Sounds/") + sound);
        Engine.SoundEffects.PlayOneShot({.AudioClip = clip, .SpatialBlend = 0}, {});
        const float loudest = std::ranges::max(Listen(0.5));
        EXPECT_GT(loudest, crowd + above) << sound;
        Listen(clip->Seconds());
    }
}

// Steps of the battle come ten times a second. How far the beginnings of sounds keep to them: 0 is chance, 1 a machine.
TEST_F(BattleSound, DoesNotTickHoweverManyFight)
{
    Get<SoundSwitches>().SwitchMusic(false);
    BeginCrowdedFight();
    Listen(20);
    constexpr std::size_t window = 2 * AudioMixer::Rate / 500;
    std::complex<float> beat;
    float all = 0, before = 0;
    for (std::size_t at = 0; at + window <= Heard.size(); at += window) {
        float power = 1e-9f;
        for (std::size_t i = at; i < at + window; ++i)
            power += Heard[i] * Heard[i];
        // A rise counts only past 0.5 in natural logarithm, when power grows more than about 1.65
        // times. Falling loudness counts as 0.
        const float loudness = std::log(power), rise = std::max(0.0f, loudness - before - 0.5f);
        // Fifty windows of 2 ms make one step of the battle, and a rise points to its place in
        // that step as on a clock face. Equal rises at 0 and 25 point opposite ways and cancel,
        // while rises at one place add up to the full sum.
        beat += std::polar(rise, 6.2832f * float(at / window % 50) / 50);
        all += rise;
        before = loudness;
    }
    EXPECT_LT(std::abs(beat) / all, 0.1f);
    Get<SoundSwitches>().SwitchMusic(true);
}

TEST_F(BattleSound, IsSilentWhenThePlayerSwitchesItOff)
{
    BeginCrowdedFight();
    auto& switches = Get<SoundSwitches>();
    const float both = Middle(Listen(2));
    switches.SwitchSound(false);
    Listen(0.5);
    const float musicAlone = Middle(Listen(2));
    EXPECT_LT(musicAlone, both);
    EXPECT_GT(musicAlone, -60);
    switches.SwitchMusic(false);
    Listen(0.5);
    // The loudest tenth is taken, not the middle one, so that a single stray sound is noticed.
    EXPECT_LT(std::ranges::max(Listen(2)), -80);
    switches.SwitchSound(true);
    switches.SwitchMusic(true);
    Listen(0.5);
    EXPECT_NEAR(Middle(Listen(2)), both, 6);
}

TEST_F(BattleSound, IsSoftWhilePaused)
{
    BeginCrowdedFight();
    const float before = Middle(Listen(3));
    Player.Press("Battle/Pause");
    Listen(1.5);
    const float paused = Middle(Listen(3));
    // 12 less is about a quarter of the amplitude.
    EXPECT_LT(paused, before - 12);
    EXPECT_GT(paused, -60) << "the music goes on";
}
