/*
 * Passes the player's volume settings on to the mixer: the constructor subscribes to each
 * property, so that a change made through Set reaches SetDecibels.
 */
#pragma once
#include "engine/sound/AudioMixer.h"
#include "reactive/ReactiveProperty.h"

// How loud the player wants the music, all other sounds, and everything: in decibels, 0 is full, −80 silent.
class AudioMixerManager
{
public:
    explicit AudioMixerManager(AudioMixer& mixer)
    {
        const auto write = [&](const ReactiveProperty<float>& volume, const char* value) {
            // The mixer is held by reference and has to outlive these subscriptions. The name is
            // kept as a bare pointer, which is enough for the literals below.
            volume.Subscribe([&mixer, value](float decibels) { mixer.SetDecibels(value, decibels); });
        };
        // The names must match those in the mixer, which throws for others.
        write(BackgroundMusicVol, "BackgroundVol");
        write(SoundEffectVol, "SoundEffectVol");
        write(AllVol, "AllVol");
    }

    ReactiveProperty<float> BackgroundMusicVol;
    ReactiveProperty<float> SoundEffectVol;
    ReactiveProperty<float> AllVol;

    void SetBackgroundVol(float amount) { BackgroundMusicVol.Set(amount); }
    void SetSoundEffectVol(float amount) { SoundEffectVol.Set(amount); }
    void SetAllVol(float amount) { AllVol.Set(amount); }
    float GetBackgroundVol() const { return BackgroundMusicVol.Value(); }
    float GetSoundEffectVol() const { return SoundEffectVol.Value(); }
    float GetAllVol() const { return AllVol.Value(); }
};
