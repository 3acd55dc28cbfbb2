#include "hud/plates/Bubble.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/UIRect.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float FromCorner = 40; // of the plate to the tail's middle
constexpr float HiddenTail = 8;  // by the plate's edge
constexpr float TailWidth = 30;  // on the average
constexpr Vector2 Above{0, 1}, Right{1, 0}, Left{-1, 0}, Below{0, -1};
constexpr float Slides[] = {0, 0.25f, -0.25f, 0.5f, -0.5f, 0.75f, -0.75f, 1, -1};
constexpr float Further[] = {0, 30, 60, 100, 140};
constexpr float OfMissing = 400; // for each unit
constexpr float OfMissingAside = 80;
constexpr float OfTail = 0.16f; // for the square of what it is longer

// The way along the edge on which the tail is.
Vector2 EdgeAt(Vector2 side)
{
    return {std::abs(side.Y), std::abs(side.X)};
}
float ReachOfTail(Vector2 plate, Vector2 side) // from the middle of the edge
{
    return std::max(0.0f, Dot(plate, EdgeAt(side)) / 2 - FromCorner);
}
} // namespace

const std::vector<Bubble::Place>& Bubble::Places()
{
    static const std::vector<Place> all = [] {
        std::vector<Place> places;
        for (const float further : Further)
            for (const Vector2 side : {Above, Right, Left, Below})
                for (const float slide : Slides)
                    if (side.Y != 0 || further == 0) // a long tail aside would run across what stands there
                        places.push_back({side, slide, further});
        return places;
    }();
    return all;
}

float Bubble::DistanceAt(const Place& place) const
{
    return std::abs(Dot(About.Size() + Size, place.Side)) / 2 + Gap + place.Further;
}

Vector2 Bubble::MiddleAt(const Place& place) const
{
    const Vector2 wanted = About.Center() + place.Side * DistanceAt(place) +
                           EdgeAt(place.Side) * (ReachOfTail(Size, place.Side) * place.Slide);
    const Vector2 least = Room.Lower() + Size / 2, most = Room.Upper() - Size / 2;
    return {std::max(least.X, std::min(wanted.X, most.X)), std::max(least.Y, std::min(wanted.Y, most.Y))};
}

float Bubble::DrawbackOf(const Place& place) const
{
    const Vector2 way = MiddleAt(place) - About.Center(), edge = EdgeAt(place.Side);
    const float reach = ReachOfTail(Size, place.Side) + Dot(About.Size(), edge) / 4;
    const float aside = std::max(0.0f, std::abs(Dot(way, edge)) - reach);
    const float away = std::abs(Dot(way, place.Side) - DistanceAt(place));
    return OfTail * place.Further * place.Further + OfMissingAside * aside + OfMissing * away;
}

Rectangle Bubble::TailAt(const Place& place) const
{
    const Vector2 side = place.Side, edge = EdgeAt(side), middle = MiddleAt(place);
    const float reach = ReachOfTail(Size, side), length = Gap + place.Further;
    const Vector2 root = edge * std::clamp(Dot(About.Center() - middle, edge), -reach, reach) -
                         side * ((std::abs(Dot(Size, side)) + length) / 2);
    return Rectangle::Around(middle + root, edge * TailWidth + EdgeAt(edge) * length);
}

void Bubble::PointTail(SceneObject& tail, const Place& place) const
{
    const Vector2 side = place.Side, root = TailAt(place).Center() + side * (HiddenTail / 2) - MiddleAt(place);
    tail.Rect()->SetHeight(Gap + place.Further + HiddenTail);
    tail.SetLocalPosition({root.X, root.Y, 0});
    tail.SetLocalRotation(Quaternion::Euler(0, 0, side.X == 0 ? 90 - 90 * side.Y : -90 * side.X));
}
