#include "arena/views/ArenaTransformInterpolator.h"

#include "arena/battle/FixUtil.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "sim/entities/BaseEntity.h"

#include <algorithm>

namespace
{
constexpr float TimeStep = 0.1f; // of the battle
}

void ArenaTransformInterpolator::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void ArenaTransformInterpolator::Follow(const QvSim::BaseEntity& movement, const Vector3& offset)
{
    _movement = &movement;
    _offset = offset;
    _lastPosition = FixUtil::ToVec3(movement.Position);
    Object().SetPosition(_lastPosition + _offset);
}

void ArenaTransformInterpolator::Update()
{
    if (!_movement)
        return;
    const float share = std::min(_clock->FrameTime() / TimeStep, 1.0f); // a slow frame must not carry it beyond
    const Vector3 step = (FixUtil::ToVec3(_movement->Position) - _lastPosition) * share;
    _lastPosition += step;
    Object().SetPosition(_lastPosition + _offset);
    MovementDirection = Normalized(step);
}
