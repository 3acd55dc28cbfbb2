/*
 * Passes facing, speed, attacks and hits on to an Animator, and quietly does nothing where the
 * template has set none.
 */
#include "stage/rigs/RigAnimator.h"

#include <algorithm>

namespace
{
const NameKey SpeedKey = "speed";
const NameKey AttackKey = "attack";
const NameKey HitKey = "hit";
} // namespace

bool RigAnimator::Replaces(std::string_view clip) const
{
    // An entry without a clip of its own does not count as replaced.
    return Animator && std::ranges::any_of(Animator->Replaced, [clip](const ::Animator::ReplacedClip& replaced) {
               return replaced.Clip && replaced.Original == clip;
           });
}

void RigAnimator::Face(const Vector3& direction) const
{
    // A zero direction has no rotation to look along, so the old one stays.
    if (direction == Vector3())
        return;
    if (Animator)
        Animator->Object().SetLocalRotation(Quaternion::Look(direction));
    if (RotateToFacingDirection)
        RotateToFacingDirection->SetLocalRotation(Quaternion::Look(direction));
}

void RigAnimator::SetSpeed(float speed) const
{
    if (Animator && Animator->Has(SpeedKey))
        Animator->SetNumber(SpeedKey, speed);
}

void RigAnimator::Attack() const
{
    if (!Replaces("BasicUnitPlaceholderAttack"))
        return;
    // Replaces was true, so there is an Animator here.
    Animator->SetTrigger(AttackKey);
    Animator->Speed = 1;
}

void RigAnimator::Hit() const
{
    if (Replaces("BasicUnitPlaceholderHit"))
        Animator->SetTrigger(HitKey);
}
