/*
 * Turns a direction on the ground into one of six facings on the screen and has the Puppet of the
 * same object show it. Movement and abilities share one remembered angle, so a body that stops
 * keeps facing where it did. Inject has to run before the other calls.
 */
#include "stage/rigs/ArenaSlugSkeletonController.h"

#include "data/Damage.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"

#include <cmath>

namespace
{
constexpr Color Healed = Color::Hex(0x20ff90); // also by a blow that did nothing
} // namespace

void ArenaSlugSkeletonController::Inject(Container& services)
{
    _camera = &services.Get<Camera>();
    _puppet = Object().Get<Puppet>();
}

void ArenaSlugSkeletonController::SetMovement(const Vector3& direction, float speed)
{
    DirectionNormalized = direction;
    Speed = speed;
    // Direction and speed are kept even during an act; only the turn waits for a call after it.
    if (_puppet->IsActing())
        return;
    CurrentWalkDir = VecDirToAnimDir(direction);
    FlipRigForFacing(CurrentWalkDir);
}

void ArenaSlugSkeletonController::PlayAnimUseAbility(const Vector3& direction)
{
    FlipRigForFacing(VecDirToAnimDir(direction));
}

void ArenaSlugSkeletonController::PlayAnimTakeDamage(const QvSim::Damage& damage, const Color& light)
{
    _puppet->Flash(damage.TotalDamage() >= 1 ? light : Healed);
}

ArenaSlugSkeletonController::AnimFacingDir ArenaSlugSkeletonController::FacingAt(float angle)
{
    // The first range wraps past 0, so 300 and 5 are both SouthWest; 70 is still NorthWest and 110
    // already NorthEast.
    return angle > 290 || angle <= 10 ? AnimFacingDir::SouthWest
           : angle <= 70              ? AnimFacingDir::NorthWest
           : angle < 110              ? AnimFacingDir::North
           : angle < 170              ? AnimFacingDir::NorthEast
           : angle <= 250             ? AnimFacingDir::SouthEast
                                      : AnimFacingDir::South;
}

ArenaSlugSkeletonController::AnimFacingDir ArenaSlugSkeletonController::VecDirToAnimDir(const Vector3& direction)
{
    if (!(direction == Vector3())) {
        // For a camera that is not turned, {1, 0, 0} gives atan2(0, -1), which is 180 degrees and
        // so SouthEast.
        const Vector3 right = _camera->Object().LocalRotation() * Vector3{1, 0, 0}, away{-right.Z, 0, right.X};
        _lastAngle = WrapAngle(Degrees(std::atan2(Dot(direction, away), -Dot(direction, right))));
    }
    return FacingAt(_lastAngle);
}

void ArenaSlugSkeletonController::FlipRigForFacing(AnimFacingDir facing)
{
    using enum AnimFacingDir;
    _puppet->Face(facing == North || facing == NorthEast || facing == NorthWest,
                  facing == SouthWest || facing == NorthWest);
}
