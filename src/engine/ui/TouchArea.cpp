#include "engine/ui/TouchArea.h"
#include "engine/scene/Hooks.h"

namespace
{
// Of a box, at a point of its surface: the axis along which the point lies furthest out.
Vector3 NormalAt(const Vector3& fromCenter, const Vector3& size)
{
    const auto outwards = [](float offset, float length) {
        return length > 0 ? std::abs(offset) / length : std::numeric_limits<float>::infinity();
    };
    const float x = outwards(fromCenter.X, size.X);
    const float y = outwards(fromCenter.Y, size.Y);
    const float z = outwards(fromCenter.Z, size.Z);
    if (y >= x && y >= z)
        return {0, fromCenter.Y < 0 ? -1.0f : 1.0f, 0};
    return x >= z ? Vector3{fromCenter.X < 0 ? -1.0f : 1.0f, 0, 0} : Vector3{0, 0, fromCenter.Z < 0 ? -1.0f : 1.0f};
}

template <class Condition>
std::optional<TouchArea::Hit> FindNearestOf(Hooks& hooks, const Ray& ray, const Condition& counts)
{
    std::optional<TouchArea::Hit> nearest;
    for (const TouchArea& area : hooks.Live<TouchArea>())
        if (counts(area))
            if (auto hit = area.Find(ray); hit && (!nearest || hit->Distance < nearest->Distance))
                nearest = hit;
    return nearest;
}
} // namespace

std::optional<TouchArea::Hit> TouchArea::Find(const Ray& ray) const
{
    const Matrix4& toWorld = Object().ToWorld();
    const Matrix4 toLocal = toWorld.Inverse();
    const Ray local{toLocal.Point(ray.Origin), Normalized(toLocal.Direction(ray.Direction))};
    const auto distance = Box::Around(Center, Size).Hit(local);
    if (!distance)
        return std::nullopt;
    const Vector3 touched = local.At(*distance);
    const Vector3 point = toWorld.Point(touched);
    return Hit{const_cast<TouchArea*>(this), Dot(point - ray.Origin, ray.Direction), point,
               Normalized(toWorld.Direction(NormalAt(touched - Center, Size)))};
}

std::optional<TouchArea::Hit> TouchArea::FindNearest(Hooks& hooks, const Ray& ray)
{
    return FindNearestOf(hooks, ray, [](const TouchArea& area) { return area.TakesPointers; });
}

std::optional<TouchArea::Hit> TouchArea::FindNearest(Hooks& hooks, const Ray& ray, std::string_view ofLayer)
{
    return FindNearestOf(hooks, ray, [ofLayer](const TouchArea& area) { return area.Layer == ofLayer; });
}

Box TouchArea::Bounds() const
{
    const Vector3 size = Object().ToWorld().Direction(Size);
    return Box::Around(Object().ToWorld().Point(Center), {std::abs(size.X), std::abs(size.Y), std::abs(size.Z)});
}
