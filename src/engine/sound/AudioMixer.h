#pragma once
#include "engine/draw/CameraView.h"
#include "engine/sound/AudioReader.h"
#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <string_view>

class Hooks;

// How a sound fades with its distance from the middle of the picture.
enum class AudioRolloff { Logarithmic, Linear };

// Where a sound comes from, and how much that matters.
struct AudioPlacement {
    Vector3 Position;
    float SpatialBlend = 0; // 0: equally loud everywhere; 1: all from its place in the world
    float MaxDistance = 50; // beyond it, a sound grows no fainter
    AudioRolloff Rolloff = AudioRolloff::Logarithmic;
};

// One playing sound. The main thread sets what the device's thread reads.
struct AudioVoice {
    AudioClipPtr Clip;
    std::atomic<float> Left = 0; // loudness on each side
    std::atomic<float> Right = 0;
    std::atomic<float> Liveliness = 0; // how much is heard of what joins in, where a clip has that
    std::atomic<float> Pitch = 1;
    std::atomic<bool> Loops = false;
    std::atomic<bool> IsPaused = false;
    std::atomic<bool> IsStopped = false; // fades out at once, then ends
    std::atomic<bool> HasEnded = false;
    std::atomic<double> Position = 0; // in samples; below 0 it has yet to begin

    // Of the device's thread: how loud it was last, so that changes don't click, and its place in the clip.
    float HeardLeft = 0;
    float HeardRight = 0;
    float HeardLiveliness = 0;
    std::unique_ptr<AudioReader> Reader;
};

// "MasterMixer": adds up all sounds for the device. Without a device they run and end by the frame clock.
// Its decibel values are "BackgroundVol" for the group "BackgroundMusic", "SoundEffectVol" for the groups
// "SoundEffectsGameplay" and "SoundEffectsMenu", and "AllVol" for everything. 0 is full, −80 silent.
class AudioMixer
{
public:
    explicit AudioMixer(bool usesDevice = true);
    ~AudioMixer();
    AudioMixer(const AudioMixer&) = delete;

    void SetDecibels(std::string_view value, float decibels); // throws for an unknown value
    float Decibels(std::string_view value) const;
    // 0 to 1, from the decibels. No group counts as gameplay; throws for an unknown one.
    float Loudness(std::string_view group) const;

    // Once a frame: follows the sources and the camera that listens.
    void Update(Hooks& hooks, float seconds);

    // Makes the voice as loud on each side as it is heard from there: for the start, and whenever something changed.
    void Place(AudioVoice& voice, float volume, std::string_view group, const AudioPlacement& placement) const;
    void Play(std::shared_ptr<AudioVoice> voice);
    int PlayingCount() const;

    // Adds up the next frames, left and right in turn. For the device's thread, and for tests.
    void Mix(float* output, int frames);

    static constexpr int Rate = 48000;
    std::vector<float>* Recording = nullptr; // without a device: takes all that is played from now on

private:
    void Advance(double seconds); // instead of a device
    void Record(double seconds);

    std::map<std::string, float, std::less<>> _decibels{{"BackgroundVol", 0}, {"SoundEffectVol", 0}, {"AllVol", 0}};
    CameraView _listener;
    mutable std::mutex _mutex; // guards the list, not what its voices hold
    std::vector<std::shared_ptr<AudioVoice>> _voices;
    unsigned _device = 0;
    double _unrecorded = 0; // seconds, less than a sample
};
