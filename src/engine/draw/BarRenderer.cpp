/*
 * Draws a bar at the object's place on the screen, sized in world units but rounded to pixels. It
 * returns false, with nothing drawn, when that place can't be projected or the bar is outside the
 * clip.
 */
#include "engine/draw/BarRenderer.h"

bool BarRenderer::Draw(DrawList& list, const CameraView& view)
{
    Vector3 place = Object().Position();
    std::optional<Vector2> center = view.WorldToScreen(place);
    if (!center)
        return false;
    float unit = view.PixelsPerUnit(view.Depth(place));
    float edge = std::max(1.0f, std::round(0.025f * unit));
    Rectangle bar = Rectangle::Around(*center, {std::round(Width * unit), std::max(2.0f, std::round(Height * unit))});
    if (!list.Clip().Overlaps(bar.Inset(-edge)))
        return false;

    list.Fill(bar.Inset(-edge), Back);
    float share = Clamp01(Share);
    list.Fill({bar.X, bar.Y, bar.Width * share, bar.Height}, Lerp(Tint, Colors::Black, 0.25f),
              Lerp(Tint, Colors::White, 0.15f));
    for (int i = 1; i < Notches && bar.Width / float(Notches) > 3; i++)
        list.Fill({bar.X + bar.Width * float(i) / float(Notches), bar.Y, edge, bar.Height}, Back);
    return true;
}
