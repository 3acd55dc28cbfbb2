#include "stage/ground/DriftingAir.h"

#include "engine/draw/Atlas.h"

#include <cmath>

namespace
{
constexpr int NumFlakes = 110;
constexpr Vector2 Around{84, 48}; // of the camera, in tiles: who leaves on one side comes back on the other
constexpr Vector2 Wind{0.8f, -0.45f};
constexpr float LeastSize = 0.2f;
constexpr float MostSize = 0.36f;
constexpr float Pixels = 30; // at every zoom: coming near has enough to draw

// Spreads the numbers 0, 1, 2 … evenly from 0 to 1, another way for each seed.
float Spread(int number, float seed)
{
    return std::fmod(float(number) * seed, 1.0f);
}
float Wrap(float place, float length)
{
    return place - length * std::floor(place / length + 0.5f);
}
} // namespace

DriftingAir::DriftingAir(PicturePtr flake) : _flake(std::move(flake))
{
    Layer = WorldLayer::Above;
    Order = -20; // below all that is to be read
}

bool DriftingAir::Draw(DrawList& list, const CameraView& view)
{
    const float unit = view.PixelsPerUnit(view.Position.Y / -view.Forward.Y); // on the ground in the middle
    const Vector2 camera{Dot(view.Position, view.Right), Dot(view.Position, view.Up)};
    const AtlasSlot pixels = list.PixelsOf(*_flake, Pixels);
    // The speeds are spread by the square of the number: else all come to lie in a few rows again and again.
    for (int i = 0; i < NumFlakes; ++i) {
        const float size = Lerp(LeastSize, MostSize, Spread(i, 0.414f)) * unit, turn = _seconds * 0.7f + float(i);
        const Vector2 place = Vector2{Spread(i, 0.7549f), Spread(i, 0.5698f)} * Around +
                              Wind * (_seconds * (0.6f + Spread(i * i, 0.2361f))) + Vector2{0.4f * std::sin(turn), 0};
        const Vector2 middle = view.WindowSize / 2 +
                               Vector2{Wrap(place.X - camera.X, Around.X), Wrap(place.Y - camera.Y, Around.Y)} * unit;
        if (!list.Clip().Overlaps(Rectangle::Around(middle, {size, size})))
            continue;
        const Vector2 x = Vector2{std::cos(turn), std::sin(turn)} * (size / 2), y{-x.Y, x.X};
        list.Quad(pixels, {middle - x - y, middle + x - y, middle + x + y, middle - x + y}, Tint);
    }
    return true;
}
