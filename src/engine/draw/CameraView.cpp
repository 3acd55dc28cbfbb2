#include "engine/draw/CameraView.h"

CameraView::CameraView(const Vector3& position, const Quaternion& rotation, float fieldOfView, Vector2 windowSize)
    : Position(position),
      Right(rotation * Vector3{1, 0, 0}),
      Up(rotation * Vector3{0, 1, 0}),
      Forward(rotation * Vector3{0, 0, 1}),
      WindowSize(windowSize),
      Focus(windowSize.Y / 2 / std::tan(Radians(fieldOfView) / 2))
{
    // Pixels times depth in the first two rows, the depth by which they are divided in the last.
    Vector3 x = Right * Focus + Forward * (windowSize.X / 2);
    Vector3 y = Up * Focus + Forward * (windowSize.Y / 2);
    ToPixels = {{{x.X, x.Y, x.Z, -Dot(x, position)},
                 {y.X, y.Y, y.Z, -Dot(y, position)},
                 {0, 0, 0, 1},
                 {Forward.X, Forward.Y, Forward.Z, -Dot(Forward, position)}}};
}

std::optional<Vector2> CameraView::WorldToScreen(const Vector3& point) const
{
    Vector3 offset = point - Position;
    float depth = Dot(offset, Forward);
    if (depth <= 0.001f)
        return std::nullopt;
    return WindowSize / 2 + Vector2{Dot(offset, Right), Dot(offset, Up)} * (Focus / depth);
}

Ray CameraView::ScreenToRay(Vector2 pixels) const
{
    Vector2 offset = (pixels - WindowSize / 2) / Focus;
    return {Position, Normalized(Forward + Right * offset.X + Up * offset.Y)};
}
