/*
 * Tests sound from the file to the mixed sample: sources in a scene, volume groups, direction and
 * distance, the reading of clips and the remembered switches. SoundTest opens a world with a
 * camera and one source. Engine.Step moves the clock and the sources, while Hear mixes what the
 * voices then hold, so a change needs a Step before it can be heard. Steady tones make the
 * expected loudness plain arithmetic. The clip and reader tests need no engine, though some of
 * them read the game's own files.
 */
#include "base/Preferences.h"
#include "base/TestFolder.h"
#include "engine/TestEngine.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundSwitches.h"
#include <SDL_audio.h>
#include <gtest/gtest.h>
#include <numeric>

namespace
{
// A steady tone of one loudness, which makes every change visible.
AudioClipPtr Steady(float seconds, float loudness = 0.5f)
{
    // A loudness of 1 would give 32768, which 16 bits cannot hold, so it has to stay below that.
    AudioClip clip{1000, 1, std::vector<std::int16_t>(std::size_t(seconds * 1000), std::int16_t(loudness * 32768))};
    return std::make_shared<const AudioClip>(std::move(clip));
}
} // namespace

class SoundTest : public testing::Test
{
protected:
    SoundTest()
    {
        Engine.Scenes.Open("World", [this](Scene& scene) {
            auto& camera = scene.AddObject("Camera").Add<Camera>();
            camera.Aim({0, 0, -20}, {0, 0, 1});
            // The scene owns the source; the fixture's pointer is good while "World" is open.
            Source = &scene.AddObject("Source").Add<AudioSource>(Steady(1));
        });
        Engine.Step(0.001);
    }

    // The middle of what sounds now on each side.
    std::pair<float, float> Hear()
    {
        std::vector<float> samples(2 * 480);
        Engine.Mixer.Mix(samples.data(), 480);
        Engine.Mixer.Mix(samples.data(), 480); // changes take one round to be heard
        // Sides alternate, so these are the left and right of frame 240 out of 480.
        return {samples[480], samples[481]};
    }

    ::Engine Engine{TestOptions()};
    AudioSource* Source = nullptr;
};

TEST_F(SoundTest, SourcesEndOnTheClockWithoutADevice)
{
    // The clip lasts one second. It is paused at 0.6, and the five seconds that follow do not
    // count. Another 0.3 brings it to 0.9, still playing, and 0.2 more takes it past its end.
    Source->Play();
    Engine.Step(0.6);
    EXPECT_TRUE(Source->IsPlaying());
    EXPECT_NEAR(Source->Time(), 0.6f, 0.01f);
    Source->Pause();
    Engine.Step(5);
    EXPECT_FALSE(Source->IsPlaying());
    Source->Play(); // goes on from there
    Engine.Step(0.3);
    EXPECT_TRUE(Source->IsPlaying());
    Engine.Step(0.2);
    EXPECT_FALSE(Source->IsPlaying());

    // At twice the pitch the second is over after half a second, so 0.6 is enough.
    Source->Pitch = 2;
    Source->Play();
    Engine.Step(0.6);
    EXPECT_FALSE(Source->IsPlaying());
    Source->IsLooping = true;
    Source->Play();
    Engine.Step(10);
    EXPECT_TRUE(Source->IsPlaying());
    // Switching the object off stops even a looping source, with no Step in between.
    Source->Object().SetActive(false);
    EXPECT_FALSE(Source->IsPlaying());
}

TEST_F(SoundTest, GroupsFollowTheirDecibels)
{
    struct Case {
        const char *Group, *Value;
        float Decibels, Heard;
    };
    Source->IsLooping = true;
    // The tone is 0.5, and −6.0206 decibels halve it: 10^(−6.0206 / 20) = 0.5. The rows also show
    // what does not belong together: turning down the effects leaves the background music at 0.5,
    // while "AllVol" reaches it.
    for (Case c :
         {Case{"", "SoundEffectVol", 0, 0.5f}, Case{"", "SoundEffectVol", -80, 0},
          Case{"SoundEffectsMenu", "SoundEffectVol", -6.0206f, 0.25f},
          Case{"BackgroundMusic", "SoundEffectVol", -80, 0.5f}, Case{"BackgroundMusic", "BackgroundVol", -80, 0},
          Case{"BackgroundMusic", "AllVol", -6.0206f, 0.25f}}) {
        Source->Group = c.Group;
        Engine.Mixer.SetDecibels(c.Value, c.Decibels);
        Source->Play();
        Engine.Step(0.001);
        EXPECT_NEAR(Hear().first, c.Heard, 0.001f) << c.Group << c.Value;
        Source->Stop();
        // Lets the stopped voice fade out and the engine take note, so that nothing of it sounds
        // in the next row.
        Hear();
        Engine.Step(0.001);
        // The mixer is shared by the rows, so the value goes back to 0 decibels, which changes
        // nothing.
        Engine.Mixer.SetDecibels(c.Value, 0);
    }
    EXPECT_THROW(Engine.Mixer.SetDecibels("Loudness", 0), std::out_of_range);
}

TEST_F(SoundTest, SoundsComeFromTheirSideAndFadeWithDistance)
{
    Source->IsLooping = true;
    Source->SpatialBlend = 1;
    Source->Play();
    auto hearAt = [this](const Vector3& place) {
        Source->Object().SetPosition(place);
        Engine.Step(0.001);
        return Hear();
    };
    auto [left, right] = hearAt({0, 0, 0});
    EXPECT_NEAR(left, 0.5f, 0.001f);
    EXPECT_NEAR(right, 0.5f, 0.001f);
    // Ten to the right: both sides still hear it, the left clearly less.
    auto [leftFromRight, rightFromRight] = hearAt({10, 0, 0});
    EXPECT_LT(leftFromRight, 0.7f * rightFromRight);
    EXPECT_LT(hearAt({0, 60, 0}).first, 0.15f);
    // Without spatial blend the place no longer matters, and the tone is back at its full 0.5.
    Source->SpatialBlend = 0;
    EXPECT_NEAR(hearAt({0, 60, 0}).first, 0.5f, 0.001f);
}

TEST_F(SoundTest, ManySoundsPressAgainstTheCeilingWithoutBreakingIt)
{
    // Twenty voices of 0.5 add up to 10, far above the limit of 1. The mix has to come close to 1
    // without passing it.
    for (int i = 0; i < 20; i++) {
        auto voice = std::make_shared<AudioVoice>();
        voice->Clip = Steady(1);
        voice->Left = voice->Right = 1;
        Engine.Mixer.Play(voice);
    }
    EXPECT_GT(Hear().first, 0.95f);
    EXPECT_LE(Hear().first, 1);
}

TEST(AudioClip, ReadsWavFilesAndNothingElse)
{
    // One channel, 8000 samples a second, 16 bits; the two samples 256 and −256.
    const char wav[] =
        "RIFF\x28\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x80\x3e\0\0\2\0\x10\0data\4\0\0\0\0\1\0\xff";
    // The bytes contain zeros, so the length is given explicitly; 1 is taken off for the zero that
    // ends the literal.
    AudioClip clip = AudioClip::FromFile({wav, sizeof wav - 1});
    EXPECT_EQ(clip.Rate, 8000);
    EXPECT_EQ(clip.Samples, (std::vector<std::int16_t>{256, -256}));
    EXPECT_ANY_THROW(AudioClip::FromFile("RIFF but no more"));
    EXPECT_ANY_THROW(AudioClip::FromFile(""));
}

TEST(AudioReader, UnpacksRoundTheLoopWithoutAClick)
{
    const AudioClip clip = AudioClip::FromFile(*Files::Read(TestOptions().ContentFolder + "/music/hub.opus"));
    ASSERT_TRUE(clip.Samples.empty()) << "is packed";
    AudioReader reader(clip);
    const int end = clip.FrameCount();
    const int tenth = 4800;
    std::vector<int> begin;
    // Kept from a first reading at the start, to compare with what the reader gives after coming
    // round.
    for (int at = 0; at < tenth; ++at)
        begin.push_back(*reader.At(at));
    const auto greatestStep = [&](int from, int to) {
        int greatest = 0;
        // The index clip.Channels is the first channel of the following frame, so At must offer
        // two frames in a row. For the last frame the following one is the beginning of the loop.
        for (int at = from; at < to; ++at)
            greatest = std::max(greatest, std::abs(reader.At(at)[clip.Channels] - *reader.At(at)));
        return greatest;
    };
    // The last 480 frames, including the jump back to the start, may not step further than the
    // music does shortly before.
    EXPECT_LE(greatestStep(end - tenth / 10, end), greatestStep(end - 10 * tenth, end - tenth)) << "it clicks";
    constexpr int Unheard = 40; // unpacked from another place on, sounds differ by so much
    EXPECT_NEAR(reader.At(end - 1)[clip.Channels], begin[0], Unheard);
    // Going back to 0 makes the reader unpack from the start again, after it has been at the end.
    for (int at = 0; at < tenth; ++at)
        ASSERT_NEAR(*reader.At(at), begin[std::size_t(at)], Unheard) << at;
}

TEST(AudioClip, SurvivesDamagedPackedSounds)
{
    const std::string good = *Files::Read(TestOptions().ContentFolder + "/voices/gorvald_boots_wins.opus");
    // Goes through the first 100 bytes one by one, where the headers are, and then takes every
    // 97th, which keeps the test short.
    for (std::size_t place = 0; place < good.size(); place += place < 100 ? 1 : 97) {
        std::string damaged = good;
        // Flipping all bits changes the byte whatever it was.
        damaged[place] = char(~damaged[place]);
        try {
            // Either outcome is fine: the clip is read to its end, or a runtime_error is thrown.
            // Another kind of exception would fail the test.
            const AudioClip clip = AudioClip::FromFile(std::move(damaged));
            AudioReader reader(clip);
            for (int at = 0; at < clip.FrameCount(); at += 480)
                reader.At(at);
        } catch (const std::runtime_error&) {
        }
    }
    EXPECT_ANY_THROW(AudioClip::FromFile(good.substr(0, 70)));
}

TEST(SoundSwitches, AreRememberedAndOnAtFirst)
{
    const TestFolder folder;
    const std::string path = folder + "/preferences.json";
    AudioMixer mixer(false);
    AudioMixerManager volumes(mixer);
    {
        // The block ends the first preferences and switches, so what is read after it can come
        // only from the file.
        Preferences preferences(path);
        SoundSwitches switches(volumes, preferences);
        EXPECT_TRUE(switches.IsMusicOn() && switches.IsSoundOn());
        switches.SwitchMusic(false);
        EXPECT_EQ(mixer.Loudness("BackgroundMusic"), 0);
        EXPECT_EQ(mixer.Loudness(""), 1);
    }
    AudioMixer next(false);
    AudioMixerManager nextVolumes(next);
    Preferences preferences(path);
    // The switches live just for this line, yet the mixer stays silent below: building them is
    // what applies the remembered setting.
    EXPECT_FALSE(SoundSwitches(nextVolumes, preferences).IsMusicOn());
    EXPECT_EQ(next.Loudness("BackgroundMusic"), 0);
}

TEST_F(SoundTest, SwitchedOffMeansSilence)
{
    const TestFolder folder;
    Preferences preferences(folder + "/preferences.json");
    SoundSwitches switches(Engine.Volumes, preferences);
    const auto music = Engine.Music.RequestMusicLens(Engine.Pieces.GetClip("battle_meadow"), 0);
    // Gives the music time to fade in before anything is measured.
    Engine.Step(3);
    Source->IsLooping = true;
    Source->Play();
    const auto loop = Engine.SoundEffects.RequestLoop({.AudioClip = Steady(1)});
    // Gives the sample furthest from zero with its sign, hence the abs around its results.
    const auto loudest = [this] {
        Engine.Step(0.1);
        Hear(); // what was louder fades out
        std::vector<float> heard;
        Engine.Mixer.Recording = &heard;
        for (int i = 0; i < 60; ++i)
            Engine.Step();
        // The mixer holds a pointer to the local vector, so it must be cleared before the vector
        // goes.
        Engine.Mixer.Recording = nullptr;
        return std::ranges::max(heard, {}, [](float sample) { return std::abs(sample); });
    };
    EXPECT_NE(loudest(), 0);
    switches.SwitchSound(false);
    const float onlyMusic = std::abs(loudest());
    EXPECT_GT(onlyMusic, 0.01f);
    // The music alone stays below a quarter, while the source and the loop would each bring 0.5.
    EXPECT_LT(onlyMusic, 0.25f);
    switches.SwitchMusic(false);
    EXPECT_LT(std::abs(loudest()), 1e-6f);
    switches.SwitchSound(true);
    // With the music off, more than 0.5 takes both the source and the loop, so both have come
    // back.
    EXPECT_GT(std::abs(loudest()), 0.5f);
}
