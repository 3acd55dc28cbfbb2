#pragma once
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"

namespace QvSim
{

// How something walks. Slugs gather pushes over a frame, and at its end the sum moves them; workers move at once.
class WalkMovement
{
public:
    explicit WalkMovement(BaseEntity& entity) : _entity(entity) {}

    Fixed CurrentSpeed; // of the last direct move
    FixedVector2 CurrentVelocity;

    void Push(FixedVector2 velocity) { CurrentVelocity += velocity; }
    void PushTo(FixedVector2 position) { Push(position - _entity.Position); }

    void MoveTo(FixedVector2 position, Fixed deltaSeconds);
    void MoveTowards(FixedVector2 position, Fixed maxStep, Fixed deltaSeconds);

private:
    BaseEntity& _entity;

public:
    using State = StateOf<&WalkMovement::CurrentVelocity>;
};

} // namespace QvSim
