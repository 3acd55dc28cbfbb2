#pragma once
#include "engine/scene/Component.h"
#include "stage/camera/CameraOffset.h"
#include "stage/camera/CameraShakeInstance.h"

#include <vector>

class ArenaCameraViewController;
class Clock;

// Lets the camera tremble for everything that shakes the ground, the less the further away it is.
class ArenaCameraShakeController final : public Component
{
public:
    const Vector3& CombinedShakeOffset() const { return _offset.PositionOffset; }

    void Inject(Container& services) override;
    void Update() override;

private:
    struct ShakeExecution {
        CameraShakeInstance Shake;
        float Elapsed = 0;
        float NoiseFrom = 0; // every shake runs through another stretch of noise
    };
    static Vector3 OffsetOf(const ShakeExecution& execution);

    const Clock* _clock = nullptr;
    ArenaCameraViewController* _view = nullptr;
    CameraOffset _offset;
    std::vector<ShakeExecution> _shakes;
};
