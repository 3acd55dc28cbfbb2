#include "stage/camera/CameraLayerTransition.h"

void CameraLayerTransition::Advance(float seconds)
{
    const CameraOrientation& from = _from.Value();
    const CameraOrientation& to = _to.Value();
    _progress += _ease.DurationModulator(seconds, from.DistanceTo(to));
    const float eased = _reversing ? 1 - _ease.Modulator(1 - _progress) : _ease.Modulator(_progress);
    _shown = IsFinished() ? to : Lerp(from, to, eased);
}

void CameraLayerTransition::ToggleReverse()
{
    std::swap(_from, _to);
    _progress = 1 - _progress;
    _reversing = !_reversing;
}
