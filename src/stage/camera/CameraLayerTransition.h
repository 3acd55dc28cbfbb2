#pragma once
#include "stage/camera/CameraOrientationLayer.h"

// A glide of the camera from one view to another, either of which may move meanwhile. Reversing, it runs the ease
// backwards: a layer is left as it would be reached, played in reverse.
class CameraLayerTransition
{
public:
    using View = ReadOnlyReactiveProperty<CameraOrientation>;

    CameraLayerTransition(View from, View to, EaseAction ease, bool reversing)
        : _from(std::move(from)),
          _to(std::move(to)),
          _ease(std::move(ease)),
          _reversing(reversing),
          _shown(_from.Value())
    {
    }

    void Advance(float seconds);
    void ToggleReverse(); // turns back, from where it is
    bool IsFinished() const { return _progress >= 1; }
    const CameraOrientation& Shown() const { return _shown; }

private:
    View _from;
    View _to;
    EaseAction _ease;
    bool _reversing;
    CameraOrientation _shown;
    float _progress = 0;
};
