/*
 * Measures the game's sounds sample by sample and holds them to limits of length, loudness and
 * smoothness that depend on their folder. Measure mixes a clip down to one channel and gathers its
 * figures with simple filters and running sums. A second test looks in the catalogue for the
 * spoken lines of the Gorvalds.
 */
#include "engine/TestEngine.h"
#include <gtest/gtest.h>
#include <numeric>

namespace
{
// What a sound does to ears from a single speaker, all samples from −1 to 1.
struct Measured {
    float Seconds = 0;
    float Peak = 0;
    float Loudest = 0; // tenth of a second, above the bass that phones cannot play
    float Middle = 0;  // 0, unless the speaker is pushed out all the time
    float Shrill = 0;  // share of the power above some 5000 Hz
    float Seam = 0;    // the jump from the last sample to the first
    float Ends = 0;    // the louder of the first and the last sample
    float Changes = 0; // by how many decibels ten seconds are louder than others
};

Measured Measure(const AudioClip& clip)
{
    std::vector<float> samples;
    AudioReader reader(clip);
    for (int at = 0; at < clip.FrameCount(); ++at) {
        const std::int16_t* sides = reader.At(at);
        // Averages the first and the last channel and scales the result to 1: with a single
        // channel the sample counts twice, so 16384 gives 32768 / 65536 = 0.5.
        samples.push_back(float(sides[0] + sides[clip.Channels - 1]) / 65536);
    }
    // Takes the first and last sample, so the clip must not be empty.
    Measured result{.Seconds = clip.Seconds(),
                    .Middle = std::accumulate(samples.begin(), samples.end(), 0.0f) / float(samples.size()),
                    .Seam = std::abs(samples.front() - samples.back()),
                    .Ends = std::max(std::abs(samples.front()), std::abs(samples.back()))};
    // What a filter with one pole keeps of its old value per sample, exp(−2π · frequency / rate).
    // At a rate of 48000 that is about 0.96 for 300 Hz and 0.52 for 5000 Hz.
    const float bassShare = std::exp(-6.283f * 300 / float(clip.Rate)),
                lowShare = std::exp(-6.283f * 5000 / float(clip.Rate));
    const std::size_t window = std::size_t(clip.Rate / 10);
    std::vector<float> powers;
    float bass = 0, low = 0, lower = 0, power = 0, all = 0, high = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const float sample = samples[i];
        result.Peak = std::max(result.Peak, std::abs(sample));
        bass = sample + (bass - sample) * bassShare;
        low = sample + (low - sample) * lowShare;
        // The same filter a second time, which cuts more steeply than one pass.
        lower = low + (lower - low) * lowShare;
        all += sample * sample;
        high += (sample - lower) * (sample - lower);
        powers.push_back((sample - bass) * (sample - bass));
        // A running sum over the last tenth of a second: the newest power comes in and the one
        // that leaves the window goes out. Rounding can bring it slightly below zero, hence the
        // maximum before the root. It is divided by the whole window even when less has been
        // played, so very short sounds count as softer.
        power += powers.back() - (i >= window ? powers[i - window] : 0);
        result.Loudest = std::max(result.Loudest, std::sqrt(std::max(power, 0.0f) / float(window)));
    }
    result.Shrill = high / all;
    std::vector<double> stretches;
    // Stretches of 100 windows, which is ten seconds, begin 2.5 seconds apart. A clip shorter than
    // ten seconds has none and keeps Changes at 0.
    for (std::size_t at = 0; at + 100 * window <= powers.size(); at += 25 * window)
        stretches.push_back(std::accumulate(&powers[at], &powers[at] + 100 * window, 0.0));
    if (!stretches.empty())
        result.Changes = float(10 * std::log10(std::ranges::max(stretches) / std::ranges::min(stretches)));
    return result;
}
} // namespace

TEST(SoundsOfTheGame, AreFriendlyToEars)
{
    struct Role {
        const char* Folder;
        float LongestSeconds, Softest, Loudest;
        bool Loops;
    };
    ::Assets assets(TestOptions().ContentFolder);
    int count = 0;
    // An address may match two roles: "Sounds/victory" is also in "Sounds/", so it has to keep
    // both sets of limits and is counted twice.
    for (const Role& role :
         {Role{"Sounds/", 7, 0.02f, 0.25f, false}, Role{"Voices/", 1.1f, 0.1f, 0.25f, false},
          Role{"Music/", 120, 0.15f, 0.35f, true}, // and is played at a quarter
          Role{"Sounds/victory", 7, 0.08f, 0.15f, false}, Role{"Sounds/defeat", 7, 0.08f, 0.15f, false}})
        for (const Catalogue::Entry& entry : assets.Contents().Entries()) {
            if (!entry.Address.starts_with(role.Folder))
                continue;
            SCOPED_TRACE(entry.Address);
            const Measured sound = Measure(*assets.Get<AudioClip>(entry.Address));
            EXPECT_LE(sound.Seconds, role.LongestSeconds);
            EXPECT_LE(sound.Peak, 0.95f);
            EXPECT_GE(sound.Loudest, role.Softest);
            EXPECT_LE(sound.Loudest, role.Loudest);
            EXPECT_NEAR(sound.Middle, 0, 0.003f);
            EXPECT_LE(sound.Shrill, 0.12f);
            EXPECT_LE(sound.Changes, 5) << "players would reach for the volume";
            // A looping piece clicks if its end does not meet its beginning, other sounds if they
            // do not begin and end near zero.
            EXPECT_LE(role.Loops ? sound.Seam : sound.Ends, role.Loops ? 0.02f : 0.002f) << "clicks";
            ++count;
        }
    // Without this, an empty catalogue would pass.
    EXPECT_GT(count, 60);
}

TEST(SoundsOfTheGame, GiveEachGorvaldItsVoice)
{
    ::Assets assets(TestOptions().ContentFolder);
    for (const Catalogue::Entry* gorvald : assets.Locations("Gorvalds", Catalogue::Kind::Record))
        for (const char* line : {"greets", "moves", "casts", "hurts", "wins", "loses"}) {
            // The part behind the first slash. Without a slash, find gives npos, and adding 1
            // wraps to 0, which takes the whole address.
            const std::string id = gorvald->Address.substr(gorvald->Address.find('/') + 1);
            // For the id "gorvald_boots" and the line "wins" this looks for
            // "Voices/gorvald_boots_wins".
            EXPECT_NE(assets.Contents().Find("Voices/" + id + "_" + line), nullptr) << id << " " << line;
        }
}
