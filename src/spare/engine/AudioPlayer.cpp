#include "spare/engine/AudioPlayer.h"

#include "engine/container/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioSource.h"
#include "reactive/FrameWaits.h"

void AudioPlayer::Inject(Container& services)
{
    _frames = &services.Get<FrameWaits>();
}

void AudioPlayer::Setup(float volume)
{
    _audioSource = &Object().Add<AudioSource>();
    _audioSource->Volume = volume;
}

AudioClipPtr AudioPlayer::Clip() const
{
    return _audioSource->Clip;
}

Task<> AudioPlayer::PlayAudioClip(AudioClipPtr clip)
{
    _audioSource->Clip = std::move(clip);
    _audioSource->Play();
    return _frames->Until([this] { return !_audioSource->IsPlaying(); }, Token());
}

AudioPlayer& AddAudioPlayer(SceneObject& parent, float volume)
{
    auto& player = parent.AddChild("AudioPlayer").Add<AudioPlayer>();
    player.Setup(volume);
    return player;
}
