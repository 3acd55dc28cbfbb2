/*
 * Adds up the playing voices as stereo floats. With a device, its callback runs Mix on a thread of
 * its own; without one, Update moves time on, either through Record, which mixes into a buffer, or
 * through Advance, which only moves the positions. Place sets how loud a voice should be, Play
 * puts it on the list, and MixVoice glides to that loudness and marks the voice when it has ended,
 * so that Update can drop it. The mutex guards the list, while atomic fields carry changes to the
 * voices between threads.
 */
#include "engine/sound/AudioMixer.h"
#include "engine/draw/WorldPainter.h"
#include "engine/scene/Hooks.h"
#include "engine/sound/AudioSource.h"
#include <SDL.h>
#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

namespace
{
constexpr float FullSample = 32768; // of a clip; the output goes from -1 to 1

// Many loud sounds at once press against the ceiling instead of breaking on it.
float Limit(float sample)
{
    // Up to this loudness a sample passes unchanged, and the rest is squeezed into the last
    // quarter: 1.0 becomes about 0.94, and no sum gets beyond 1.
    constexpr float free = 0.75f;
    float loudness = std::abs(sample);
    return loudness <= free ? sample
                            : std::copysign(free + (1 - free) * std::tanh((loudness - free) / (1 - free)), sample);
}

// Adds one voice to the output, frame by frame.
void MixVoice(AudioVoice& voice, float* output, int frames, int rate)
{
    const AudioClip& clip = *voice.Clip;
    const int count = clip.FrameCount();
    const double start = voice.Position;
    // Clip frames for each output frame: a clip of 44100 at pitch 1 moves 0.91875 frames on at a
    // rate of 48000.
    const double step = double(voice.Pitch) * clip.Rate / rate;
    const bool isStopped = voice.IsStopped, loops = voice.Loops;
    // A stopped voice aims for silence, reaches it at the end of this block, and ends there.
    const float left = isStopped ? 0 : voice.Left / FullSample, right = isStopped ? 0 : voice.Right / FullSample;
    const float leftStep = (left - voice.HeardLeft) / float(frames),
                rightStep = (right - voice.HeardRight) / float(frames),
                livelinessStep = (voice.Liveliness - voice.HeardLiveliness) / float(frames);

    // Output frames to skip before a delayed voice begins: from -100 at a step of 0.5 it waits 200
    // frames. When the block is shorter, the position stays below 0 and the next block goes on
    // waiting.
    const int silent = start < 0 ? int(std::min(double(frames), std::ceil(-start / step))) : 0;
    double position = start + silent * step;
    bool hasEnded = isStopped;
    for (int i = silent; i < frames; i++) {
        if (position >= count) {
            if (!loops) {
                hasEnded = true;
                break;
            }
            // The fraction survives the jump back: 1000.5 in a clip of 1000 frames becomes 0.5.
            position = std::fmod(position, count);
        }
        const int here = int(position);
        const float share = float(position - here);
        const std::int16_t* a = voice.Reader->At(here);
        const std::int16_t* b = a + clip.Channels;
        // Goes in a straight line from this frame to the next: a quarter of the way from 100 to
        // 200 is 125. Behind the last frame the reader supplies the first.
        const auto heard = [=](int channel) { return float(a[channel]) + float(b[channel] - a[channel]) * share; };
        const float joiningIn = clip.Channels == 3 ? heard(1) * voice.HeardLiveliness : 0;
        voice.HeardLeft += leftStep;
        voice.HeardRight += rightStep;
        voice.HeardLiveliness += livelinessStep;
        output[2 * i] += (heard(0) + joiningIn) * voice.HeardLeft;
        // The last channel is the right one, or in mono the same one that the left side gets. The
        // middle one of three goes to both sides.
        output[2 * i + 1] += (heard(clip.Channels - 1) + joiningIn) * voice.HeardRight;
        position += step;
    }
    double expected = start; // unless the game has moved it meanwhile
    voice.Position.compare_exchange_strong(expected, position);
    voice.HasEnded = hasEnded;
}
} // namespace

AudioMixer::AudioMixer(bool usesDevice)
{
    if (!usesDevice || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
        return;
    // The dummy driver plays to nobody, in real time; the frame clock serves better.
    if (std::string_view(SDL_GetCurrentAudioDriver()) != "dummy") {
        SDL_AudioSpec wanted{}, given{};
        wanted.freq = Rate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 1024;
        wanted.userdata = this;
        wanted.callback = [](void* mixer, Uint8* output, int size) {
            // The size comes in bytes, and a frame is two floats: 8192 bytes are 1024 frames.
            static_cast<AudioMixer*>(mixer)->Mix(reinterpret_cast<float*>(output), size / int(2 * sizeof(float)));
        };
        // The closing 0 allows no changes to the wanted format, so Mix can count on stereo floats
        // at Rate.
        _device = SDL_OpenAudioDevice(nullptr, 0, &wanted, &given, 0);
    }
    // Devices open paused, so the callback starts only here. Without a device the subsystem is
    // given back at once, since the destructor does that only for an open one.
    if (_device)
        SDL_PauseAudioDevice(_device, 0);
    else
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

AudioMixer::~AudioMixer()
{
    if (_device) {
        // Closing waits for a running callback, so Mix is done before the list and the mutex go.
        SDL_CloseAudioDevice(_device);
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
}

void AudioMixer::SetDecibels(std::string_view value, float decibels)
{
    auto found = _decibels.find(value);
    if (found == _decibels.end())
        throw std::out_of_range("The mixer has no value " + std::string(value) + ".");
    found->second = decibels;
}

float AudioMixer::Decibels(std::string_view value) const
{
    auto found = _decibels.find(value);
    if (found == _decibels.end())
        throw std::out_of_range("The mixer has no value " + std::string(value) + ".");
    return found->second;
}

float AudioMixer::Loudness(std::string_view group) const
{
    const bool isMusic = group == "BackgroundMusic";
    if (!isMusic && !group.empty() && group != "SoundEffectsGameplay" && group != "SoundEffectsMenu")
        throw std::out_of_range("The mixer has no group " + std::string(group) + ".");
    const float own = Decibels(isMusic ? "BackgroundVol" : "SoundEffectVol"), all = Decibels("AllVol");
    // Decibels add up where loudness multiplies: -6 and -14 make -20, which is 0.1. At -80 either
    // value alone gives a true 0.
    return own <= -80 || all <= -80 ? 0 : std::pow(10.0f, (own + all) / 20);
}

// The camera stands far off and looks through a narrow lens, so what counts is how far a sound is from the middle of
// the picture: all that can be seen is heard well, from its own side.
void AudioMixer::Place(AudioVoice& voice, float volume, std::string_view group, const AudioPlacement& placement) const
{
    const float depth = _listener.Depth(placement.Position);
    const Vector3 aside = placement.Position - _listener.Position - _listener.Forward * depth;
    // Full loudness reaches this far from the middle, and farther at greater depth: depth 100,
    // height 600 and focus 1000 give 30. It is at least 1, so the divisions below hold.
    const float near = std::max(std::abs(depth) * _listener.WindowSize.Y / 2 / std::max(_listener.Focus, 0.001f), 1.0f);
    const float distance = Magnitude(aside), farthest = std::max(placement.MaxDistance, near + 0.001f);

    // With near at 30, a distance of 60 leaves half in the logarithmic case. Farthest is kept
    // above near, so the range is never empty.
    const float faded = placement.Rolloff == AudioRolloff::Linear ? 1 - InverseLerp(near, farthest, distance)
                                                                  : near / std::clamp(distance, near, farthest);
    // A sound 30 to the right with near at 30 has a pan of 0.5: the right side stays full and the
    // left gets half. The limit of 0.8 leaves the far side a fifth.
    const float pan = std::clamp(Dot(aside, _listener.Right) / (2 * near), -0.8f, 0.8f) * placement.SpatialBlend;
    const float loudness = volume * Loudness(group) * Lerp(1.0f, faded, placement.SpatialBlend);
    voice.Left = loudness * std::min(1.0f, 1 - pan);
    voice.Right = loudness * std::min(1.0f, 1 + pan);
}

void AudioMixer::Play(std::shared_ptr<AudioVoice> voice)
{
    // Left, Right and Liveliness have to be set before Play, or the voice starts at the wrong
    // loudness.
    voice->HeardLeft = voice->Left / FullSample; // begins at its full loudness
    voice->HeardRight = voice->Right / FullSample;
    voice->HeardLiveliness = voice->Liveliness;
    voice->Reader = std::make_unique<AudioReader>(*voice->Clip);
    // The Heard fields and the reader are not atomic, so they are filled in before the voice is on
    // the list, where the device's thread can see it.
    std::lock_guard lock(_mutex);
    _voices.push_back(std::move(voice));
}

int AudioMixer::PlayingCount() const
{
    std::lock_guard lock(_mutex);
    return int(std::ranges::count_if(_voices, [](const auto& voice) { return !voice->HasEnded && !voice->IsPaused; }));
}

void AudioMixer::Update(Hooks& hooks, float seconds)
{
    // Without an active camera the last view goes on listening.
    if (const Camera* camera = WorldPainter::ActiveCamera(hooks))
        _listener = camera->View();
    for (AudioSource& source : hooks.Live<AudioSource>())
        source.Follow();
    if (!_device)
        Recording ? Record(seconds) : Advance(seconds);
    std::lock_guard lock(_mutex);
    std::erase_if(_voices, [](const auto& voice) { return voice->HasEnded.load(); });
}

void AudioMixer::Advance(double seconds)
{
    for (const auto& voice : _voices) {
        if (voice->IsPaused)
            continue;
        double position = voice->Position + seconds * voice->Pitch * voice->Clip->Rate;
        int count = voice->Clip->FrameCount();
        // Wrapped before the test below, so a looping voice ends only when it is stopped.
        if (position >= count && voice->Loops)
            position = std::fmod(position, count);
        voice->Position = position;
        voice->HasEnded = voice->IsStopped || position >= count;
    }
}

void AudioMixer::Record(double seconds)
{
    _unrecorded += seconds;
    // Only whole frames are mixed, and the rest waits for the next call: 0.0101 seconds are 484.8
    // frames, so 484 are recorded and 0.8 is carried over.
    const int frames = int(_unrecorded * Rate);
    _unrecorded -= double(frames) / Rate;
    const std::size_t before = Recording->size();
    Recording->resize(before + 2 * std::size_t(frames));
    Mix(Recording->data() + before, frames);
}

void AudioMixer::Mix(float* output, int frames)
{
    std::fill(output, output + 2 * frames, 0.0f);
    std::lock_guard lock(_mutex);
    for (const auto& voice : _voices)
        if (!voice->HasEnded && !voice->IsPaused)
            MixVoice(*voice, output, frames, Rate);
    // Limited after the adding, as voices that are quiet enough alone can be too loud together.
    for (int i = 0; i < 2 * frames; i++)
        output[i] = Limit(output[i]);
}
