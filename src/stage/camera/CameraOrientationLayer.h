#pragma once
#include "base/Ease.h"
#include "reactive/ReactiveProperty.h"
#include "stage/camera/CameraOrientation.h"

#include <optional>

struct EaseAction {
    EaseModulator Modulator = EaseInOutSine;
    EaseDurationModulator DurationModulator;
};

// A wish where the camera should be. The composer follows the most important one.
class CameraOrientationLayer
{
public:
    int Priority = 0;
    std::optional<EaseAction> EaseApply;            // how the camera goes over to it; none: at once
    std::optional<EaseAction> EaseRemove;           // and away from it
    bool TriggerImmediateCompositionUpdate = false; // the picture follows its changes within the frame

    ReactiveProperty<CameraOrientation> CurrentOrientation;
};
