#include "stage/camera/ArenaCameraShakeController.h"

#include "base/Clock.h"
#include "base/Random.h"
#include "engine/container/Container.h"
#include "engine/math/Scalar.h"
#include "reactive/Observable.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraComposer.h"

#include <cmath>

namespace
{
constexpr float NoiseSpeed = 6;
constexpr float RiseSeconds = 0.2f;
constexpr float NearDistance = 4; // felt in full up to here
constexpr float FarDistance = 16; // and from here on only a little
constexpr float FarShare = 0.2f;
constexpr float GreatestOffset = 0.5f; // for each unit of the strongest shake's intensity

float EaseOutQuint(float t)
{
    return 1 - std::pow(1 - t, 5.0f);
}
float EaseInOutQuint(float t)
{
    return t < 0.5f ? 16 * std::pow(t, 5.0f) : 1 - std::pow(2 - 2 * t, 5.0f) / 2;
}
} // namespace

void ArenaCameraShakeController::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _view = &services.Get<ArenaCameraViewController>();
    services.Get<CameraComposer>().AddOffset(_offset); // both live as long as the scene
    services.Get<Observable<CameraShakeInstance>>()
        .Subscribe([this](const CameraShakeInstance& shake) {
            _shakes.push_back({shake, 0, float(Random::Range(-100, 100))});
        })
        .AddTo(*this);
}

void ArenaCameraShakeController::Update()
{
    for (ShakeExecution& execution : _shakes)
        execution.Elapsed += _clock->FrameTime();
    std::erase_if(_shakes, [](const ShakeExecution& one) { return one.Elapsed >= one.Shake.Duration; });

    // They add up, but a storm of small ones must not blur the picture.
    Vector3 combined;
    float strongest = 0;
    for (const ShakeExecution& execution : _shakes) {
        const float distance = Distance(execution.Shake.PosEpicenter, _view->CameraController().FocalPoint());
        const float share = Lerp(1.0f, FarShare, InverseLerp(NearDistance, FarDistance, distance));
        combined += OffsetOf(execution) * share;
        strongest = std::max(strongest, execution.Shake.Intensity * share);
    }
    const float most = GreatestOffset * strongest;
    _offset.PositionOffset = Magnitude(combined) > most ? Normalized(combined) * most : combined;
}

Vector3 ArenaCameraShakeController::OffsetOf(const ShakeExecution& execution)
{
    const float in = execution.NoiseFrom + NoiseSpeed * execution.Elapsed;
    const Vector3 noise =
        Vector3{PerlinNoise(in, 0), PerlinNoise(0, in), PerlinNoise(in, in)} - Vector3{0.5f, 0.5f, 0.5f};
    const float rise = EaseOutQuint(std::min(execution.Elapsed / RiseSeconds, 1.0f));
    const float fall = EaseInOutQuint(execution.Elapsed / execution.Shake.Duration);
    return noise * (execution.Shake.Intensity * rise * (1 - fall));
}
