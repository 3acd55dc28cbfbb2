#include "sim/components/Capturable.h"

namespace QvSim
{

namespace
{
// Of the ownership, a second: what one slug wears down, and what recovers without any.
constexpr Fixed Rate = Fixed::Ratio(5, 100);
} // namespace

void ICapturableEntity::ConfigureCapture(SimTeam* owner, Fixed radius, FixedVector2 centre)
{
    CapturingOwner = owner;
    OwnershipFactor = 1;
    CaptureRadius = radius;
    _centre = centre;
    _wasCapturing = false;
}

void ICapturableEntity::IncrementCapture(SimTeam& team, int numSlugs, Fixed deltaSeconds)
{
    _wasCapturing = true;
    OwnershipFactor -= numSlugs * Rate * deltaSeconds;
    if (OwnershipFactor > 0)
        return;
    CapturingOwner = &team;
    OwnershipFactor = 1;
    OnCaptured(team);
}

void ICapturableEntity::UpdateCapture(Fixed deltaSeconds)
{
    if (_wasCapturing)
        _wasCapturing = false;
    else if (IsCaptureInProgress())
        OwnershipFactor = Min(OwnershipFactor + deltaSeconds * Rate, 1);
}

void ICapturableEntity::ReleaseCapture()
{
    CapturingOwner = nullptr;
    OnReleased();
}

} // namespace QvSim
