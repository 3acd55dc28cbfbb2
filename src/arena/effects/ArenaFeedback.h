#pragma once
#include "arena/views/IArenaAlerts.h"
#include "reactive/Subject.h"
#include "stage/effects/ArenaBursts.h"

#include <string_view>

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
    void Teleport(const Vector3& place);                               // somebody came from nowhere, or went there
    void Wave(const Vector3& place, float radius, const Color& color); // a ring that runs over the ground
    void Shake(const Vector3& place, float intensity);
    void Shake(const Vector3& place, float intensity, float seconds);
    void Alert(ArenaAlertType type, const Vector3& place);

private:
    ArenaBursts* _bursts = nullptr;
    Subject<CameraShakeInstance>* _shakes = nullptr;
    Container* _services = nullptr;
    IArenaAlerts* _alerts = nullptr; // may be missing
};
