#pragma once
#include "arena/effects/Effect.h"
#include "arena/views/IArenaAlerts.h"
#include "reactive/Subject.h"

class ArenaEffects;
class ArenaSounds;
struct CameraShakeInstance;

// What the player sees, feels and is told when something happens somewhere on the map.
class ArenaFeedback final : public Injectable
{
public:
    void Inject(Container& services) override;

    void Play(Burst burst, const Vector3& place, const Color& tint = Colors::White, float size = 1)
    {
        _bursts->Play(burst, place, tint, size);
    }
    // Ends by itself: what would come again and again comes once. To keep one going, begin it on a ManagedEffect.
    void Play(const Effect& effect, const EffectPlace& place);
    void Show(const Effect& effect, const Effect::Part& part, const EffectPlace& place); // at once, without waiting
    void PlaySlugEffect(std::string_view id, const Vector3& place);
    void Wave(const Vector3& place, float radius, const Color& color); // a ring that runs over the ground
    void Shake(const Vector3& place, float intensity);
    void Shake(const Vector3& place, float intensity, float seconds);
    void Alert(ArenaAlertType type, const Vector3& place);

private:
    void ShowParticles(const Effect::Part& part, const EffectPlace& place);

    ArenaBursts* _bursts = nullptr;
    Subject<CameraShakeInstance>* _shakes = nullptr;
    Container* _services = nullptr;
    const ArenaEffects* _effects = nullptr;
    IArenaAlerts* _alerts = nullptr; // these two may be missing
    ArenaSounds* _sounds = nullptr;
};
