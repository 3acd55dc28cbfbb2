#include "engine/ui/ScreenPoint.h"
#include "engine/draw/Camera.h"
#include "engine/ui/ScreenCanvas.h"

std::optional<Vector2> FlatPointAt(Vector2 pixels, const Matrix4& toPixels)
{
    const auto& m = toPixels.M;
    const float a = m[0][0] - pixels.X * m[3][0], b = m[0][1] - pixels.X * m[3][1];
    const float c = m[1][0] - pixels.Y * m[3][0], d = m[1][1] - pixels.Y * m[3][1];
    const float e = pixels.X * m[3][3] - m[0][3], f = pixels.Y * m[3][3] - m[1][3];
    const float determinant = a * d - b * c;
    if (determinant == 0)
        return std::nullopt;
    const Vector2 point{(e * d - b * f) / determinant, (a * f - e * c) / determinant};
    const bool isInFront = m[3][0] * point.X + m[3][1] * point.Y + m[3][3] > 0;
    return isInFront ? std::optional(point) : std::nullopt;
}

std::optional<Vector2> ScreenToLocal(const UIRect& rect, Vector2 pixels, const Camera* camera)
{
    const SceneObject& object = rect.Object();
    const bool isInWorld = camera && !object.GetAbove<ScreenCanvas>();
    return FlatPointAt(pixels, isInWorld ? camera->View().ToPixels * object.ToWorld() : object.ToWorld());
}

Rectangle PixelArea(const UIRect& rect)
{
    const Rectangle area = rect.Area();
    const Matrix4& toPixels = rect.Object().ToWorld();
    return Rectangle::Between(toPixels.Point({area.X, area.Y, 0}).Flat(),
                              toPixels.Point({area.Right(), area.Top(), 0}).Flat());
}

bool IsSeenAt(const UIRect& rect, Vector2 pixels, const Camera* camera)
{
    const auto point = ScreenToLocal(rect, pixels, camera);
    return point && rect.Area().Contains(*point);
}
