#pragma once
#include "engine/animation/Puppet.h"

class Camera;
namespace QvSim
{
struct Damage;
}

// Turns a drawn body to where it goes, as seen from the camera, and shows that it is hurt.
class ArenaSlugSkeletonController final : public Component
{
public:
    enum class AnimFacingDir { North, NorthEast, SouthEast, South, SouthWest, NorthWest }; // on the screen

    Vector3 DirectionNormalized{1, 0, 0};
    float Speed = 0;
    AnimFacingDir CurrentWalkDir = AnimFacingDir::SouthEast;

    void Inject(Container& services) override;
    void SetMovement(const Vector3& direction, float speed); // an attack is not disturbed
    void PlayAnimUseAbility(const Vector3& direction);
    void PlayAnimTakeDamage(const QvSim::Damage& damage, const Color& light = Colors::White);

    static AnimFacingDir FacingAt(float angle); // in degrees: 0 is left, 90 up, 180 right, 270 down

private:
    AnimFacingDir VecDirToAnimDir(const Vector3& direction);
    void FlipRigForFacing(AnimFacingDir facing);

    const Camera* _camera = nullptr;
    Handle<Puppet> _puppet;
    float _lastAngle = 180;
};
