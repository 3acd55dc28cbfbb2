#pragma once
#include "engine/scene/Component.h"
#include "engine/sound/AudioMixer.h"

// Plays a clip where its object is. It falls silent when the object is switched off or ends.
class AudioSource final : public Component
{
public:
    using Listed = AudioSource;

    explicit AudioSource(AudioClipPtr clip = nullptr) : Clip(std::move(clip)) {}

    AudioClipPtr Clip; // heard from the next Play on
    float Volume = 1;  // 0 to 1
    float Pitch = 1;   // 2 is an octave higher, and twice as fast
    bool IsLooping = false;
    std::string Group;      // of the mixer; none counts as a sound effect
    float SpatialBlend = 0; // 0: equally loud everywhere; 1: all from its place in the world
    float MaxDistance = 50; // beyond it, a sound grows no fainter
    AudioRolloff Rolloff = AudioRolloff::Logarithmic;

    void Play(); // from the start, or on from where it was paused
    void Pause();
    void Stop();
    bool IsPlaying() const;
    float Time() const; // seconds into the clip

    void Inject(Container& services) override;
    void OnDisable() override { Stop(); }

private:
    friend class AudioMixer;
    void Follow(); // hands the present settings to the voice

    AudioMixer* _mixer = nullptr;
    std::shared_ptr<AudioVoice> _voice;
};
