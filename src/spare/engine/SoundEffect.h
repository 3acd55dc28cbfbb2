#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Handle.h"
#include "engine/sound/SoundEffectsManager.h"

class WorldRenderer;

// A sound that an object makes where it stands: when it appears, and whenever it is told to.
class SoundEffect final : public Component
{
public:
    ::SoundEffectData SoundEffectData;
    bool RequireVisible = true; // later on, only while a camera sees the object
    bool PlayOnEnable = true;

    void PlayOneShot(); // anew, if it is sounding already

    void Inject(Container& services) override;
    void OnEnable() override;
    void Start() override;

private:
    SoundEffectsManager* _soundEffectsManager = nullptr;
    Handle<WorldRenderer> _renderer;
};

struct SoundEffectGroup {
    std::vector<::SoundEffectData> SoundEffectDatas;

    const ::SoundEffectData& RandomSoundEffect() const; // throws when it has none
};

// The same with one sound of a group, another each time.
class SoundEffectRandom final : public Component
{
public:
    ::SoundEffectGroup SoundEffectGroup;
    bool PlayOnEnable = true;
    bool RecycleClip = false;

    void PlayOneShot();

    void Inject(Container& services) override;
    void OnEnable() override;

private:
    SoundEffectsManager* _soundEffectsManager = nullptr;
};
