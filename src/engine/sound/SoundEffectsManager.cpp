#include "engine/sound/SoundEffectsManager.h"
#include "base/Clock.h"
#include "base/Random.h"

namespace
{
constexpr double SilentSeconds = 3; // after a scene was loaded
}

void SoundEffectsManager::PlayOneShot(const SoundEffectData& effect, const Vector3& position, bool recycleClip)
{
    if (!effect.AudioClip || _clock.SceneTime() < SilentSeconds)
        return;
    if (recycleClip) {
        const auto same =
            std::ranges::find(_sounding, effect.AudioClip, [](const Sounding& one) { return one.Voice->Clip; });
        if (same != _sounding.end()) {
            same->Voice->IsStopped = true;
            _sounding.erase(same);
        }
    }
    Sounding& added =
        _sounding.emplace_back(std::make_shared<AudioVoice>(), effect.Vol, effect.MixerOverride,
                               AudioPlacement{position, effect.SpatialBlend, effect.MaxDistance, effect.RollOffMode});
    added.Voice->Clip = effect.AudioClip;
    added.Voice->Pitch =
        effect.MinPitch == effect.MaxPitch ? effect.MinPitch : Random::Range(effect.MinPitch, effect.MaxPitch);
    _mixer.Place(*added.Voice, added.Volume, added.Group, added.Placement);
    _mixer.Play(added.Voice);
}

void SoundEffectsManager::Update()
{
    std::erase_if(_sounding, [](const Sounding& one) { return one.Voice->HasEnded.load(); });
    for (const Sounding& one : _sounding)
        _mixer.Place(*one.Voice, one.Volume, one.Group, one.Placement);
}
