#pragma once
#include "base/FixedVector2.h"
#include "sim/state/State.h"

namespace QvSim
{

class SimTeam;

// What slugs take over by standing beside it: they wear its ownership down, and at zero it is theirs.
// Left alone it recovers. An entity that derives from this says who may capture it, and hears when it changes hands.
class ICapturableEntity
{
public:
    SimTeam* CapturingOwner = nullptr;
    Fixed OwnershipFactor = 1; // what is left: 1 when untouched
    Fixed CaptureRadius;
    bool CanBeCaptured = true;

    virtual ~ICapturableEntity() = default;
    virtual bool CanBeCapturedBy(const SimTeam& team) const = 0;
    bool IsCaptured() const { return CapturingOwner != nullptr; }
    bool IsCaptureInProgress() const { return OwnershipFactor < 1; }
    bool IsWithinCaptureRange(FixedVector2 position) const
    {
        return SquaredDistance(position, _centre) < CaptureRadius * CaptureRadius;
    }

    void IncrementCapture(SimTeam& team, int numSlugs, Fixed deltaSeconds); // the caller has asked CanBeCapturedBy
    void UpdateCapture(Fixed deltaSeconds);                                 // once a frame: recovers when left alone
    void ReleaseCapture();                                                  // to nobody

protected:
    void ConfigureCapture(SimTeam* owner, Fixed radius, FixedVector2 centre);
    virtual void OnCaptured(SimTeam& team) = 0;
    virtual void OnReleased() = 0;

private:
    FixedVector2 _centre;
    bool _wasCapturing = false;

public:
    using State = StateOf<&ICapturableEntity::CapturingOwner, &ICapturableEntity::OwnershipFactor,
                          &ICapturableEntity::CanBeCaptured, &ICapturableEntity::_wasCapturing>;
};

} // namespace QvSim
