#include "arena/camera/CameraLayerTransition.h"

void CameraLayerTransition::Advance(float seconds)
{
    const CameraOrientation& from = _from.Value();
    const CameraOrientation& to = _to.Value();
    _progress += _ease.DurationModulator(seconds, from.DistanceTo(to));
    _shown = IsFinished() ? to : Lerp(from, to, _ease.Modulator(_progress));
}
