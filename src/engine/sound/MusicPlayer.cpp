#include "engine/sound/MusicPlayer.h"

namespace
{
constexpr float VolumePerSecond = 1;
constexpr float LivelinessPerSecond = 0.5f;
} // namespace

MusicPlayer::MusicPlayer(AudioMixer& mixer, MusicClipPtr clip) : _mixer(mixer), _clip(std::move(clip))
{
    Play(_clip->Stinger() ? _clip->Stinger() : _clip->Clip());
}

MusicPlayer::~MusicPlayer()
{
    if (!_voice)
        return;
    _voice->IsStopped = true;
    _voice->IsPaused = false; // or the mixer would keep it
}

void MusicPlayer::Play(const AudioClipPtr& sound)
{
    if (!sound)
        return;
    _voice = std::make_shared<AudioVoice>();
    _voice->Clip = sound;
    _voice->Loops = sound == _clip->Clip();
    _mixer.Place(*_voice, _volume, "BackgroundMusic", {});
    _mixer.Play(_voice);
}

void MusicPlayer::Update(float unscaledSeconds)
{
    _volume = MoveTowards(_volume, _isEnding ? 0 : VolTarget, VolumePerSecond * unscaledSeconds);
    if (!_voice)
        return;
    if (_voice->HasEnded && _volume > 0) // the stinger
        Play(_clip->Clip());
    _mixer.Place(*_voice, _volume, "BackgroundMusic", {});
    _voice->Liveliness = MoveTowards(_voice->Liveliness, LivelinessTarget, LivelinessPerSecond * unscaledSeconds);
    _voice->IsPaused = _volume == 0 && _voice->Loops;
}
