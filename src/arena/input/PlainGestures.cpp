/*
 * Moves the arena camera by pointer: the ground point below the finger is kept when a drag begins,
 * and each later drag event shifts the camera by the way from the point now below the finger back
 * to it.
 */
#include "arena/input/PlainGestures.h"

#include "arena/camera/ArenaCameraViewController.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"

namespace
{
Vector3 GroundBelow(const PointerEvent& event)
{
    const Ray ray = event.Camera->ScreenToRay(event.Position);
    // Solves Origin.Y + t * Direction.Y = 0 for t: from height 10 with a slope of -0.5, t is 20.
    return ray.Origin + ray.Direction * (-ray.Origin.Y / ray.Direction.Y);
}
} // namespace

void PlainGestures::Inject(Container& services)
{
    _camera = &services.Get<ArenaCameraViewController>();
}

void PlainGestures::OnBeginDrag(const PointerEvent& event)
{
    _grabbed = GroundBelow(event);
}

void PlainGestures::OnDrag(const PointerEvent& event)
{
    _camera->CameraController().TranslateBy(_grabbed - GroundBelow(event));
}

void PlainGestures::OnWheel(const PointerEvent& event)
{
    _camera->CameraController().ScaleBy(event.Wheel.Y > 0 ? 0.9f : 1.1f);
}
