#pragma once
#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"
#include "reactive/Task.h"

class AudioSource;
class FrameWaits;

// Plays single clips, and tells when each has ended.
class AudioPlayer final : public Component
{
public:
    static constexpr float DefaultVol = 0.25f;

    void Setup(float volume); // its object plays nothing else
    AudioClipPtr Clip() const;
    Task<> PlayAudioClip(AudioClipPtr clip); // in place of what still sounds

    void Inject(Container& services) override;

private:
    AudioSource* _audioSource = nullptr;
    FrameWaits* _frames = nullptr;
};

AudioPlayer& AddAudioPlayer(SceneObject& parent, float volume = AudioPlayer::DefaultVol);
