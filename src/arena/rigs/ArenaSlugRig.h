#pragma once
#include "engine/animation/Puppet.h"

class Camera;
namespace QvSim
{
struct Damage;
}

// The body of a slug or worker: it faces where it goes, as seen from the camera, walks, attacks, gets hurt and pops.
class ArenaSlugRig final : public Component
{
public:
    struct Facing {
        bool GoesAway = false; // it shows its back
        bool IsToTheLeft = false;
        bool operator==(const Facing&) const = default;
    };
    // Of a direction on the screen in degrees: 0 is left, 90 up, 180 right, 270 down.
    static Facing FacingOf(float angle);

    void Inject(Container& services) override;
    void Configure(Puppet::Pictures pictures, std::shared_ptr<TintBlock> ownerColors, float height);

    const Vector3& DirectionNormalized() const { return _direction; }
    void InitialFaceDirection(const Vector3& direction) { SetMovement(direction, 0); }
    void SetMovement(const Vector3& direction, float speed); // each frame; in tiles a second
    void PlayAnimSpawn();
    void PlayAnimUseAbility(const Vector3& direction);
    void PlayAnimTakeDamage(const QvSim::Damage& damage);
    void PlayAnimDeath(); // and nothing after it
    bool IsBusy() const;  // with something that is not to be cut short

private:
    void Face(const Vector3& direction);

    Camera* _camera = nullptr;
    Handle<Puppet> _puppet;
    Vector3 _direction{1, 0, 0};
};

// Adds such a body below a view.
ArenaSlugRig& AddSlugBody(SceneObject& view);
