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

void AudioSource::SetTime(float seconds)
{
    if (_voice)
        _voice->Position = std::clamp(double(seconds) * _voice->Clip->Rate, 0.0, double(_voice->Clip->FrameCount()));
}

// The camera stands far off and looks through a narrow lens, so what counts is how far a sound is from the middle of
// the picture: all that can be seen is heard well, from its own side.
void AudioSource::Follow()
{
    if (!_voice)
        return;
    const CameraView& listener = _mixer->Listener();
    Vector3 place = Object().Position();
    float depth = listener.Depth(place);
    Vector3 aside = place - listener.Position - listener.Forward * depth;
    float near = std::max(std::abs(depth) * listener.WindowSize.Y / 2 / std::max(listener.Focus, 0.001f), 1.0f);
    float distance = Magnitude(aside), farthest = std::max(MaxDistance, near + 0.001f);

    float faded = Rolloff == AudioRolloff::Linear ? 1 - InverseLerp(near, farthest, distance)
                                                  : near / std::clamp(distance, near, farthest);
    float pan = std::clamp(Dot(aside, listener.Right) / (2 * near), -0.8f, 0.8f) * SpatialBlend;
    float loudness = Volume * _mixer->Loudness(Group) * Lerp(1.0f, faded, SpatialBlend);
    _voice->Left = loudness * std::min(1.0f, 1 - pan);
    _voice->Right = loudness * std::min(1.0f, 1 + pan);
    _voice->Pitch = std::max(Pitch, 0.01f);
    _voice->Loops = IsLooping;
}
