#include "engine/draw/SpriteRenderer.h"

bool SpriteRenderer::Draw(DrawList& list, const CameraView& view)
{
    const PicturePtr& picture = !OwnerColors ? Picture
                                : HasRim     ? OwnerColors->ApplyWithRim(Picture)
                                             : OwnerColors->Apply(Picture);
    if (!picture || Height <= 0 || Tint.A <= 0)
        return false;

    const Matrix4& place = Object().ToWorld();
    Vector3 right = place.Direction({1, 0, 0}), up = place.Direction({0, 1, 0});
    float aspect = picture->Size().X / picture->Size().Y;
    const Vector2 rim = (picture->Size() - Picture->Size()) / 2; // stands out over what was asked for
    const float wholeHeight = Height * picture->Size().Y / Picture->Size().Y;
    const Vector2 pivot = (Pivot * Picture->Size() + rim) / picture->Size();
    // From the pivot to the right and to the upper edge, in pixels.
    Vector2 foot, across, along;
    if (IsFlat) {
        Vector3 away = place.Direction({0, 0, 1});
        std::optional<Vector2> center = view.WorldToScreen(place.Position());
        std::optional<Vector2> side = view.WorldToScreen(place.Position() + right * (wholeHeight * aspect));
        std::optional<Vector2> top = view.WorldToScreen(place.Position() + away * wholeHeight);
        if (!center || !side || !top)
            return false;
        foot = *center;
        across = *side - foot;
        along = *top - foot;
    } else {
        std::optional<Vector2> center = view.WorldToScreen(place.Position());
        if (!center)
            return false;
        foot = *center;
        const float unit = view.PixelsPerUnit(view.Depth(place.Position())), height = wholeHeight * unit;
        bool isMirrored = Dot(Cross(right, up), place.Direction({0, 0, 1})) < 0;
        Vector2 sine{std::cos(Radians(Roll)), std::sin(Radians(Roll))};
        across = sine * (height * aspect * Stretch.X * Magnitude(right) * (isMirrored ? -1.0f : 1.0f));
        along = Vector2{-sine.Y, sine.X} * (height * Stretch.Y * Magnitude(up));
        foot.Y += Height * unit * Rise;
    }

    Vector2 corner = foot - across * pivot.X - along * pivot.Y;
    const Vector2 corners[4] = {corner, corner + across, corner + across + along, corner + along};
    auto [left, rightmost] = std::minmax({corners[0].X, corners[1].X, corners[2].X, corners[3].X});
    auto [lower, upper] = std::minmax({corners[0].Y, corners[1].Y, corners[2].Y, corners[3].Y});
    if (rightmost < 0 || upper < 0 || left > view.WindowSize.X || lower > view.WindowSize.Y)
        return false;
    const float drawnHeight = std::max(Magnitude(along), Magnitude(across) / aspect); // what lies flat is foreshortened
    const AtlasSlot pixels = list.PixelsOf(*picture, drawnHeight);
    list.Quad(pixels, corners, Tint);
    if (Glow.A > 0)
        list.Quad(pixels, corners, Glow.Faded(Tint.A), true);
    return true;
}
