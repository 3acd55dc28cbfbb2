/*
 * Plays sounds at the object's position through the SoundEffectsManager, which Inject has to fetch
 * before anything is played.
 */
#include "spare/engine/SoundEffect.h"

#include "base/Random.h"
#include "engine/container/Container.h"
#include "engine/draw/WorldRenderer.h"

void SoundEffect::Inject(Container& services)
{
    _soundEffectsManager = &services.Get<SoundEffectsManager>();
}

void SoundEffect::OnEnable()
{
    if (PlayOnEnable)
        PlayOneShot();
}

void SoundEffect::Start()
{
    // Until this has run the handle is empty, and PlayOneShot then plays without asking whether
    // the object is visible. The same holds for an object with no renderer.
    if (WorldRenderer* renderer = RequireVisible ? Object().GetBelow<WorldRenderer>() : nullptr)
        _renderer = *renderer;
}

void SoundEffect::PlayOneShot()
{
    const WorldRenderer* renderer = _renderer.Get();
    if (!RequireVisible || !renderer || renderer->IsVisible())
        _soundEffectsManager->PlayOneShot(SoundEffectData, Object().Position(), true);
}

const SoundEffectData& SoundEffectGroup::RandomSoundEffect() const
{
    // No index is valid in an empty group, so the checked at() throws instead of reading past the
    // end.
    return SoundEffectDatas.at(std::size_t(Random::Range(0, int(SoundEffectDatas.size()))));
}

void SoundEffectRandom::Inject(Container& services)
{
    _soundEffectsManager = &services.Get<SoundEffectsManager>();
}

void SoundEffectRandom::OnEnable()
{
    if (PlayOnEnable)
        PlayOneShot();
}

void SoundEffectRandom::PlayOneShot()
{
    _soundEffectsManager->PlayOneShot(SoundEffectGroup.RandomSoundEffect(), Object().Position(), RecycleClip);
}
