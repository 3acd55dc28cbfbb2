/*
 * Animates the body of a slug from the movement, attacks, damage and death it is told of.
 * SetMovement chooses between idling and walking, but leaves a spawn, attack or death alone until
 * it has finished. The direction in the world is turned into an angle on the screen, which decides
 * whether front or back shows and to which side.
 */
#include "arena/rigs/ArenaSlugRig.h"

#include "arena/rigs/Motions.h"
#include "data/Damage.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"

namespace
{
constexpr float IdleSpeed = 0.05f; // at or below it stands
constexpr float SlowestStep = 0.5f;
constexpr Color Hurt = Color::Hex(0xff7a68);
constexpr Color Healed = Color::Hex(0x7dffe0); // also by a blow that did nothing
} // namespace

ArenaSlugRig& AddSlugBody(SceneObject& view)
{
    SceneObject& body = view.AddChild("Body");
    body.Add<SpriteRenderer>();
    body.Add<Puppet>();
    return body.Add<ArenaSlugRig>();
}

// Up to 10 degrees above level still shows the front, so a nearly sideways walk does not show the
// back. 90 gives the back and the right side, 0 the front and the left.
ArenaSlugRig::Facing ArenaSlugRig::FacingOf(float angle)
{
    return {.GoesAway = angle > 10 && angle < 170, .IsToTheLeft = angle <= 70 || angle > 290};
}

void ArenaSlugRig::Inject(Container& services)
{
    _camera = &services.Get<Camera>();
    _puppet = Object().Get<Puppet>();
}

void ArenaSlugRig::Configure(Puppet::Pictures pictures, std::shared_ptr<TintBlock> ownerColors, float height)
{
    _puppet->Wear(std::move(pictures), std::move(ownerColors));
    Object().Get<SpriteRenderer>()->Height = height;
    _puppet->Play(Motions::Idle);
}

void ArenaSlugRig::SetMovement(const Vector3& direction, float speed)
{
    // Standing still passes a zero vector; the last real direction is kept, so the body does not
    // turn when it stops.
    if (!(direction == Vector3()))
        _direction = direction;
    if (IsBusy())
        return;
    if (speed <= IdleSpeed) {
        _puppet->Speed = 1;
        _puppet->Continue(Motions::Idle);
    } else {
        // The walk plays as fast as the slug moves, but at 0.2 tiles a second still at 0.5.
        _puppet->Speed = std::max(speed, SlowestStep);
        _puppet->Continue(Motions::Walk);
    }
    Face(_direction);
}

void ArenaSlugRig::PlayAnimSpawn()
{
    _puppet->Speed = 1;
    _puppet->Play(Motions::SlugSpawn);
}

void ArenaSlugRig::PlayAnimUseAbility(const Vector3& direction)
{
    // The motion stays the death even once it has played out, so a late ability cannot raise the
    // body.
    if (_puppet->Motion() == &Motions::SlugDeath)
        return;
    Face(direction);
    // Undoes the pace of the walk, which would otherwise speed up or slow down the attack.
    _puppet->Speed = 1;
    _puppet->PlayNext(Motions::Attacks);
}

void ArenaSlugRig::PlayAnimTakeDamage(const QvSim::Damage& damage)
{
    _puppet->Flash(damage.TotalDamage() >= 1 ? Hurt : Healed);
}

void ArenaSlugRig::PlayAnimDeath()
{
    _puppet->Speed = 1;
    _puppet->Play(Motions::SlugDeath);
}

bool ArenaSlugRig::IsBusy() const
{
    return _puppet->Motion() != &Motions::Walk && _puppet->Motion() != &Motions::Idle && !_puppet->IsFinished();
}

void ArenaSlugRig::Face(const Vector3& direction)
{
    const Vector3 right = _camera->Object().LocalRotation() * Vector3{1, 0, 0};
    // The right axis turned by a quarter on the ground: (1, 0, 0) gives (0, 0, 1), away from the
    // camera.
    const Vector3 away{-right.Z, 0, right.X};
    // Walking left gives 0 and walking away 90. Toward the camera atan2 gives -90, which has to be
    // wrapped to 270 for FacingOf.
    const Facing facing = FacingOf(WrapAngle(Degrees(std::atan2(Dot(direction, away), -Dot(direction, right)))));
    _puppet->Face(facing.GoesAway, facing.IsToTheLeft);
}
