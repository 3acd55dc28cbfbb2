#include "engine/draw/Camera.h"
#include "engine/container/Container.h"
#include "engine/draw/Graphics.h"

void Camera::Inject(Container& services)
{
    _graphics = &services.Get<Graphics>();
}

void Camera::Aim(const Vector3& position, const Vector3& forward)
{
    Object().SetPosition(position);
    Object().SetRotation(Quaternion::Look(forward));
}

Vector3 Camera::Forward() const
{
    return Object().Rotation() * Vector3{0, 0, 1};
}

CameraView Camera::View() const
{
    return {Object().Position(), Object().Rotation(), FieldOfView, _graphics->Size()};
}
