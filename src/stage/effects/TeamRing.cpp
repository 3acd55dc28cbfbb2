/*
 * Draws the owner's ring as a flattened quad around the object's place. Show picks picture, scale
 * and tint, Swell enlarges the ring, and Advance lets it shrink back.
 */
#include "stage/effects/TeamRing.h"

#include "engine/draw/Atlas.h"

namespace
{
constexpr float SecondsToSettle = 0.5f;
} // namespace

void TeamRing::Show(const TeamColor& colors, float scale)
{
    _picture = colors.SpriteRing;
    _scale = scale;
    Tint = colors.ColorChromeStrong.WithAlpha(_opacity);
}

void TeamRing::Advance(float seconds)
{
    _swell = std::max(0.0f, _swell - seconds / SecondsToSettle);
}

// Upright to the camera, so that its shape is the same everywhere on the map.
bool TeamRing::Draw(DrawList& list, const CameraView& view)
{
    const Vector3 place = Object().Position();
    const std::optional<Vector2> center = view.WorldToScreen(place);
    if (!center || !_picture)
        return false;
    // A fresh swell doubles the size; after 0.25 seconds _swell is 0.5 and the factor 1.25, so it
    // settles gently.
    const float half = _size * _scale * (1 + _swell * _swell) * view.PixelsPerUnit(view.Depth(place)) / 2;
    // Seen straight from above the ring keeps its full height; with a forward Y of -0.5 it has
    // half of it.
    const float flat = half * std::abs(view.Forward.Y);
    if (!list.Clip().Overlaps(Rectangle::Around(*center, {2 * half, 2 * flat})))
        return false;
    const Vector2 x{half, 0}, y{0, flat};
    list.Quad(list.PixelsOf(*_picture, 2 * half), {*center - x - y, *center + x - y, *center + x + y, *center - x + y},
              Tint);
    return true;
}
