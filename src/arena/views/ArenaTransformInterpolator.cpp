/*
 * Turns the entity's steps into an even glide: Update looks for a new position, then moves the
 * object a share of the way each frame.
 */
#include "arena/views/ArenaTransformInterpolator.h"

#include "arena/battle/FixUtil.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "sim/entities/BaseEntity.h"

#include <algorithm>

namespace
{
// A little longer than a step of the battle: the next one comes before this way ends, and nothing ever stops between.
constexpr float GlideSeconds = 0.12f;
} // namespace

void ArenaTransformInterpolator::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void ArenaTransformInterpolator::Follow(const QvSim::BaseEntity& movement, const Vector3& offset)
{
    _movement = &movement;
    _offset = _shownOffset = offset;
    _from = _to = FixUtil::ToVec3(movement.Position);
    _share = 1;
    Object().SetPosition(_to + _offset);
}

void ArenaTransformInterpolator::Finish()
{
    // Reads the last position while the entity can still be read; Update then glides there without
    // it.
    TakeStep();
    _movement = nullptr;
}

void ArenaTransformInterpolator::TakeStep()
{
    const Vector3 place = _movement ? FixUtil::ToVec3(_movement->Position) : _to;
    if (place == _to)
        return;
    // Must come before the two lines below, since Place reads them: a step in mid-glide starts
    // from where the object is seen, without a jump.
    _from = Place();
    _to = place;
    _share = 0;
}

void ArenaTransformInterpolator::Update()
{
    TakeStep();
    if (IsThere() && _offset == _shownOffset)
        return;
    // A frame of 0.03 seconds adds a quarter of the way.
    _share = std::min(1.0f, _share + _clock->FrameTime() / GlideSeconds);
    _shownOffset = _offset;
    Object().SetPosition(Place() + _offset);
}
