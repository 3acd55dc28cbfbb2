#pragma once
#include "engine/sound/AudioMixer.h"
#include "engine/sound/MusicClip.h"

// Plays one piece over and over and fades it in and out. A piece that was only covered goes on where it was.
class MusicPlayer
{
public:
    MusicPlayer(AudioMixer& mixer, MusicClipPtr clip); // silent at first
    ~MusicPlayer();
    MusicPlayer(const MusicPlayer&) = delete;

    static constexpr float DefaultVol = 0.25f;
    float VolTarget = 0;
    float LivelinessTarget = 0;
    void Mute() { VolTarget = 0; }
    void UnMute() { VolTarget = DefaultVol; }
    void MarkForDestruction() { _isEnding = true; } // fades out for good

    const MusicClipPtr& Clip() const { return _clip; }
    bool HasEnded() const { return _isEnding && _volume == 0; }
    void Update(float unscaledSeconds); // once a frame

private:
    void Play(const AudioClipPtr& sound);

    AudioMixer& _mixer;
    MusicClipPtr _clip;
    std::shared_ptr<AudioVoice> _voice;
    float _volume = 0;
    bool _isEnding = false;
};
