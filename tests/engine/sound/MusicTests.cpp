/*
 * Checks which piece of music plays, and how loud, by mixing samples and reading one of them.
 * Wishes for music go to the MusicManager, the MusicTrackManager turns them into fading voices on
 * the mixer, and HearAfter moves the fades on and listens. As the pieces have constant levels, an
 * expected value is the fade times the level, and a full fade is 0.25. The last test runs the same
 * through a whole Engine with scenes.
 */
#include "engine/TestEngine.h"
#include "engine/sound/BackgroundMusicRequest.h"
#include <gtest/gtest.h>

// Pieces of a steady loudness each, so that what is heard tells which one plays.
struct MusicTest : testing::Test {
    static AudioClipPtr Piece(float loudness)
    {
        // 500 samples at 1000 a second last half a second.
        return std::make_shared<const AudioClip>(
            AudioClip{1000, 1, std::vector<std::int16_t>(500, std::int16_t(loudness * 32768))});
    }
    float HearAfter(float seconds)
    {
        // The small allowance keeps a rounded sum of steps from adding one too many: 0.1 seconds
        // take two steps.
        for (float passed = 0; passed < seconds - 0.001f; passed += 0.05f)
            Tracks.Update(0.05f);
        std::vector<float> samples(2 * 480);
        for (int round = 0; round < 3; round++) // changes take one round to be heard
            Mixer.Mix(samples.data(), 480);
        // Left and right alternate, so 600 and 601 are the two sides of frame 300, well inside the
        // last round.
        Right = samples[601];
        return samples[600];
    }

    float Right = 0; // what was heard there, while HearAfter gives the left
    AudioMixer Mixer{false};
    MusicManager Music;
    MusicTrackManager Tracks{Music, Mixer};
    MusicClipPtr Calm = std::make_shared<MusicClip>(Piece(0.2f)), Battle = std::make_shared<MusicClip>(Piece(0.8f));
};

TEST_F(MusicTest, CrossFadesToTheMostUrgentWish)
{
    const auto calm = Music.RequestMusicLens(Calm, 0);
    // The fade grows by 1 per second, so 0.1 seconds give 0.1 of the level 0.2. It stops at 0.25,
    // a quarter of a second after the start.
    EXPECT_NEAR(HearAfter(0.1f), 0.1f * 0.2f, 0.002f);
    EXPECT_NEAR(HearAfter(1), 0.25f * 0.2f, 0.001f);

    const auto battle = Music.RequestMusicLens(Battle, 1);
    // Calm has come down from 0.25 to 0.15 while Battle has climbed from 0 to 0.1: 0.03 + 0.08 =
    // 0.11.
    EXPECT_NEAR(HearAfter(0.1f), 0.15f * 0.2f + 0.1f * 0.8f, 0.002f) << "both are heard";
    EXPECT_NEAR(HearAfter(1), 0.25f * 0.8f, 0.001f);

    // A wish can change its priority while it lasts, and the music follows.
    calm->Priority.Set(2);
    EXPECT_NEAR(HearAfter(1), 0.25f * 0.2f, 0.001f);
    calm->Finish();
    EXPECT_NEAR(HearAfter(1), 0.25f * 0.8f, 0.001f);
    battle->Finish();
    EXPECT_NEAR(HearAfter(1), 0, 0.001f);
    // A piece that has faded out leaves the mixer, rather than playing on at zero.
    EXPECT_EQ(Mixer.PlayingCount(), 0);
}

TEST_F(MusicTest, PlaysTheOldestOfEqualWishesAndGoesOnWhileAnybodyWantsThePiece)
{
    const auto first = Music.RequestMusicLens(Calm, 1);
    const auto again = Music.RequestMusicLens(Calm, 1);
    const auto other = Music.RequestMusicLens(Battle, 1);
    EXPECT_NEAR(HearAfter(1), 0.25f * 0.2f, 0.001f);
    first->Finish();
    // Just one step is given, so a change of piece would show: 0.2 · 0.2 + 0.05 · 0.8 = 0.08
    // instead of 0.05.
    EXPECT_NEAR(HearAfter(0.05f), 0.25f * 0.2f, 0.001f);
    again->Finish();
    EXPECT_NEAR(HearAfter(1), 0.25f * 0.8f, 0.001f);

    Mixer.SetDecibels("BackgroundVol", -80);
    EXPECT_NEAR(HearAfter(0.05f), 0, 0.001f);
}

TEST_F(MusicTest, GrowsLivelierAndSofterAsAsked)
{
    const auto layers = std::make_shared<const AudioClip>(
        AudioClip{1000, 3, {6554, 13107, 0, 6554, 13107, 0}}); // 0.2 on the left, and 0.4 to join in
    const auto music = Music.RequestMusicLens(layers, 0);
    EXPECT_NEAR(HearAfter(1), 0.25f * 0.2f, 0.001f);
    // The added layer glides by 0.5 per second. After half a second a quarter of it has joined,
    // 0.2 + 0.25 · 0.4 = 0.3 on the left; at the end it is half, 0.2 + 0.5 · 0.4 = 0.4. The right
    // side has just the layer's 0.2.
    music->Liveliness = 0.5f;
    EXPECT_NEAR(HearAfter(0.5f), 0.25f * 0.3f, 0.001f) << "glides";
    EXPECT_NEAR(HearAfter(1), 0.25f * 0.4f, 0.001f);
    EXPECT_NEAR(Right, 0.25f * 0.2f, 0.001f);
    music->Volume = 0.5f;
    EXPECT_NEAR(HearAfter(1), 0.125f * 0.4f, 0.001f);
}

TEST_F(MusicTest, LeadsInWithTheStingerOnce)
{
    const auto wish = Music.RequestMusicLens(std::make_shared<MusicClip>(Piece(0.2f), Piece(0.8f)), 0); // half a second
    EXPECT_NEAR(HearAfter(0.25f), 0.25f * 0.8f, 0.001f);
    std::vector<float> samples(2 * AudioMixer::Rate);
    // Mixing a whole second carries the voice past the stinger without moving the fades. Doing so
    // again in the loop shows that the piece repeats without it.
    Mixer.Mix(samples.data(), AudioMixer::Rate);
    for (int i = 0; i < 3; ++i) {
        EXPECT_NEAR(HearAfter(0.05f), 0.25f * 0.2f, 0.001f);
        Mixer.Mix(samples.data(), AudioMixer::Rate);
    }
}

TEST(BackgroundMusic, PlaysOnThroughScreensThatNameTheSamePiece)
{
    Engine game(TestOptions());
    game.DrawsFrames = false;
    const auto open = [&game](const char* screen, const char* piece, int priority) {
        game.Scenes.Open(screen, [&](Scene& scene) {
            scene.AddObject("Music").Add<BackgroundMusicRequest>(game.Pieces.GetClip(piece), priority);
        });
        game.Step(0.1);
    };
    open("Shop", "calm", 0);
    int pieces = 0;
    // Subscribed after the first screen, so just the pieces that join later are counted.
    game.Music.ActiveClips().Added().Subscribe([&pieces] { ++pieces; });
    open("Bag", "calm", 0);
    game.Scenes.Unload("Shop").Forget();
    game.Step(0.1);
    EXPECT_EQ(pieces, 0) << "the same one plays on";
    open("Battle", "hub", 1);
    EXPECT_EQ(game.Music.CurrentClip().Value(), game.Pieces.GetClip("hub"));
    game.Scenes.CloseAll();
    EXPECT_EQ(game.Music.CurrentWish(), nullptr);
    EXPECT_EQ(game.Music.ActiveClips().Count(), 0);
    // Gives the last fade time to end, after which the mixer no longer holds a clip and the use
    // counts below come out.
    for (int i = 0; i < 10; ++i)
        game.Step(0.1);
    for (const char* piece : {"Music/calm", "Music/hub"})
        EXPECT_EQ(game.Assets.Get<AudioClip>(piece).use_count(), 3) << "the store, the database and this question";
}
