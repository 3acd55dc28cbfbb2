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
        if (same != _sounding.end()) {
            same->Voice->IsStopped = true;
            _sounding.erase(same);
        }
    }
    voice->Clip = effect.AudioClip;
    voice->Pitch =
        effect.MinPitch == effect.MaxPitch ? effect.MinPitch : Random::Range(effect.MinPitch, effect.MaxPitch);
    _sounding.emplace_back(voice, effect.Vol, effect.MixerOverride, placement);
    _mixer.Play(voice);
    return true;
}

void SoundEffectsManager::Update()
{
    std::erase_if(_sounding, [](const Sounding& one) { return one.Voice->HasEnded.load(); });
    for (const Sounding& one : _sounding)
        _mixer.Place(*one.Voice, one.Volume, one.Group, one.Placement);
}
