#include "stage/camera/HomeView.h"

#include "engine/draw/CameraView.h"
#include "stage/camera/StandardIsometricCameraController.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float NearestDistance = 60;
constexpr float FarthestDistance = 200;
constexpr float OffMiddle = 0.3f;      // a little hardly matters; much would leave a third of the screen empty
constexpr float FreedomAtHome = 0.25f; // the share of the way to the field's edge
constexpr float GreatestFreedom = 0.9f;
constexpr int Sides = 16; // with which the field's edge is drawn

bool IsFree(const Landmark& landmark, const CameraView& view, std::span<const Rectangle> covered)
{
    const Vector2 place = *view.WorldToScreen(landmark.Place);
    const float unit = view.PixelsPerUnit(view.Depth(landmark.Place));
    const auto area = Rectangle::Between(place + landmark.Seen.Lower() * unit, place + landmark.Seen.Upper() * unit);
    return area.X >= 0 && area.Y >= 0 && area.Right() <= view.WindowSize.X && area.Top() <= view.WindowSize.Y &&
           std::ranges::none_of(covered, [&area](const Rectangle& one) { return one.Overlaps(area); });
}

Vector3 MiddleOf(std::span<const Landmark> landmarks)
{
    Vector3 lower = landmarks.front().Place, upper = lower;
    for (const Landmark& landmark : landmarks) {
        lower = {std::min(lower.X, landmark.Place.X), 0, std::min(lower.Z, landmark.Place.Z)};
        upper = {std::max(upper.X, landmark.Place.X), 0, std::max(upper.Z, landmark.Place.Z)};
    }
    return (lower + upper) / 2;
}
} // namespace

Vector3 HomeView::Nearest(const Vector3& focalPoint, float eyeDistance) const
{
    const float freedom = std::clamp(1 + FreedomAtHome - eyeDistance / EyeDistance, 0.01f, GreatestFreedom);
    Vector3 way = (focalPoint - FocalPoint) / freedom;
    for (int step = 0; step < Sides; ++step)
        way -= BeyondField(way);
    return FocalPoint + way * freedom;
}

// Straight back over the side that is farthest away.
Vector3 HomeView::BeyondField(const Vector3& way) const
{
    Vector3 farthest;
    for (int side = 0; side < Sides; ++side) {
        const float angle = 2 * Pi * float(side) / Sides;
        const Vector3 outwards{std::cos(angle), 0, std::sin(angle)};
        float beyond = Dot(way, outwards);
        for (const Vector3& place : Field)
            beyond = std::min(beyond, Dot(way - (place - FocalPoint), outwards));
        if (beyond > Magnitude(farthest))
            farthest = outwards * beyond;
    }
    return farthest;
}

HomeView FindHomeView(std::span<const Landmark> landmarks, Vector2 screen, float fieldOfView,
                      std::span<const Rectangle> covered)
{
    constexpr Vector3 direction = StandardIsometricCameraController::DefaultIsoViewDirection;
    constexpr Vector3 rightwards{1, 0, -1}, upwards{1, 0, 1};
    const Vector3 middle = MiddleOf(landmarks);

    HomeView best{middle, FarthestDistance};
    float leastCost = FarthestDistance;
    for (float distance = NearestDistance; distance < leastCost; distance *= 1.03f) {
        const CameraView view(middle - direction * distance, Quaternion::Look(direction), fieldOfView, screen);
        for (int right = -10; right <= 10; ++right)
            for (int up = -10; up <= 10; ++up) {
                const Vector3 shift = (rightwards * float(right) + upwards * float(up)) * (distance / 200);
                const float cost = distance + OffMiddle * Dot(shift, shift);
                const auto isFree = [&](const Landmark& one) { // seen as if the camera had moved
                    return IsFree({one.Place - shift, one.Seen}, view, covered);
                };
                if (cost < leastCost && std::ranges::all_of(landmarks, isFree)) {
                    best = {middle + shift, distance};
                    leastCost = cost;
                }
            }
    }
    for (const Landmark& landmark : landmarks)
        best.Field.push_back(landmark.Place);
    return best;
}
