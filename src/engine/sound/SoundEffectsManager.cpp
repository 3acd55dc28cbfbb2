#include "engine/sound/SoundEffectsManager.h"
#include "base/Clock.h"
#include "base/Random.h"

namespace
{
constexpr double SilentSeconds = 3; // after a scene was loaded
}

bool SoundEffectsManager::PlayOneShot(const SoundEffectData& effect, const Vector3& position, bool recycleClip)
{
    if (!effect.AudioClip || _clock.SceneTime() < SilentSeconds)
        return false;
    const AudioPlacement placement{position, effect.SpatialBlend, effect.MaxDistance, effect.RollOffMode};
    const auto voice = std::make_shared<AudioVoice>();
    _mixer.Place(*voice, effect.Vol, effect.MixerOverride, placement);
    if (voice->Left + voice->Right == 0)
        return false;
    if (recycleClip) {
        const auto same =
            std::ranges::find(_sounding, effect.AudioClip, [](const Sounding& one) { return one.Voice->Clip; });
        if (same != _sounding.end())
            same->Voice->IsStopped = true;
    }
    Begin(effect, voice, placement);
    return true;
}

void SoundEffectsManager::Answer(const AudioClipPtr& clip)
{
    if (const auto before = _answer.lock(); before && _answered == _clock.UnscaledTime()) {
        before->IsStopped = true;
        before->HasEnded = before->Position == 0; // not heard at all, unless the device was quicker
    }
    const auto voice = std::make_shared<AudioVoice>();
    _mixer.Place(*voice, 1, "", {});
    if (!clip || voice->Left + voice->Right == 0)
        return;
    Begin({.AudioClip = clip}, voice, {});
    _answer = voice;
    _answered = _clock.UnscaledTime();
}

SoundEffectsManager::Sounding& SoundEffectsManager::Begin(const SoundEffectData& effect,
                                                          std::shared_ptr<AudioVoice> voice,
                                                          const AudioPlacement& placement)
{
    voice->Clip = effect.AudioClip;
    voice->Pitch =
        effect.MinPitch == effect.MaxPitch ? effect.MinPitch : Random::Range(effect.MinPitch, effect.MaxPitch);
    if (effect.MaxSecondsLate > 0)
        voice->Position = -Random::Range(0.0f, effect.MaxSecondsLate) * float(voice->Clip->Rate) * voice->Pitch;
    _mixer.Play(voice);
    return _sounding.emplace_back(std::move(voice), effect.Vol, effect.MixerOverride, placement);
}

Task<> SoundEffectsManager::PlayToEnd(const SoundEffectData& effect, const Vector3& position, bool recycleClip)
{
    return PlayOneShot(effect, position, recycleClip) ? _sounding.back().Ending.Task() : Task<>();
}

Ref<BooleanLens> SoundEffectsManager::RequestLoop(const SoundEffectData& effect)
{
    const Ref<BooleanLens> lens = MakeRef<BooleanLens>();
    if (!effect.AudioClip)
        return lens;
    const auto voice = std::make_shared<AudioVoice>();
    voice->Loops = true;
    _mixer.Place(*voice, effect.Vol, effect.MixerOverride, {});
    Begin(effect, voice, {});
    lens->Always([voice] { voice->IsStopped = true; });
    return lens;
}

void SoundEffectsManager::Update()
{
    std::vector<Sounding> ended;
    std::erase_if(_sounding, [&ended](Sounding& one) {
        const bool hasEnded = one.Voice->HasEnded;
        if (hasEnded)
            ended.push_back(std::move(one));
        return hasEnded;
    });
    for (const Sounding& one : _sounding)
        _mixer.Place(*one.Voice, one.Volume, one.Group, one.Placement);
    for (const Sounding& one : ended)
        one.Ending.TryComplete(); // last: who waited may play another
}
