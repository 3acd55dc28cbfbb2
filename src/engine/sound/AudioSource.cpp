#include "engine/sound/AudioSource.h"
#include "engine/container/Container.h"
#include <algorithm>

void AudioSource::Inject(Container& services)
{
    _mixer = &services.Get<AudioMixer>();
}

void AudioSource::Play()
{
    if (_voice && _voice->IsPaused && !_voice->HasEnded && _voice->Clip == Clip) {
        _voice->IsPaused = false;
        return;
    }
    Stop();
    if (!Clip || !IsActive())
        return;
    _voice = std::make_shared<AudioVoice>();
    _voice->Clip = Clip;
    Follow();
    _mixer->Play(_voice);
}

void AudioSource::Pause()
{
    if (_voice)
        _voice->IsPaused = true;
}

void AudioSource::Stop()
{
    if (!_voice)
        return;
    _voice->IsStopped = true;
    _voice->IsPaused = false;
    _voice = nullptr;
}

bool AudioSource::IsPlaying() const
{
    return _voice && !_voice->IsPaused && !_voice->HasEnded;
}

float AudioSource::Time() const
{
    return _voice ? float(_voice->Position / _voice->Clip->Rate) : 0;
}

void AudioSource::Follow()
{
    if (!_voice)
        return;
    _mixer->Place(*_voice, Volume, Group, {Object().Position(), SpatialBlend, MaxDistance, Rolloff});
    _voice->Pitch = std::max(Pitch, 0.01f);
    _voice->Loops = IsLooping;
}
