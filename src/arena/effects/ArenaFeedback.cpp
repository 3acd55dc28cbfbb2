#include "arena/effects/ArenaFeedback.h"

#include "engine/container/Container.h"
#include "stage/camera/CameraShakeInstance.h"
#include "stage/effects/GroundWave.h"

void ArenaFeedback::Inject(Container& services)
{
    _services = &services;
    _alerts = services.Find<IArenaAlerts>();
    _bursts = &services.Get<ArenaBursts>();
    _shakes = &services.Get<Subject<CameraShakeInstance>>();
}

void ArenaFeedback::Teleport(const Vector3& place)
{
    Play(Burst::Glow, place, Color::Hex(0x9fd4ff));
    Wave(place, 0.8f, Color::Hex(0x9fd4ff));
}

void ArenaFeedback::Wave(const Vector3& place, float radius, const Color& color)
{
    auto& wave = *_services->Instantiate<GroundWave>(GroundWaveTemplate(), nullptr);
    wave.Object().SetPosition(place);
    wave.Begin(radius, color);
}

void ArenaFeedback::Shake(const Vector3& place, float intensity)
{
    _shakes->Publish({place, intensity});
}

void ArenaFeedback::Shake(const Vector3& place, float intensity, float seconds)
{
    _shakes->Publish({place, intensity, seconds});
}

void ArenaFeedback::Alert(ArenaAlertType type, const Vector3& place)
{
    if (_alerts)
        _alerts->TryRaiseAlert(type, place);
}
