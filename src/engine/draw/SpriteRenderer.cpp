/*
 * Places a picture on the screen as a parallelogram and draws it there. Draw chooses the plain,
 * tinted or rimmed picture, then gets an outline from LyingDown or Standing: the pivot's place and
 * two edges in pixels. From these it works out four corners, widened for a rim, and skips the
 * picture if they miss the window. The same corners serve the tinted picture and the glow over it.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/draw/Atlas.h"

namespace
{
struct Outline { // of a picture on the screen: where its pivot is, and the ways along its lower and its left edge
    Vector2 Foot;
    Vector2 Across;
    Vector2 Along;
};

// Projects the object's place and the ends of the picture's width and height along its first and
// third axes. If one of the three has no place on the screen, there is no outline.
std::optional<Outline> LyingDown(const Matrix4& place, Vector2 size, const CameraView& view)
{
    const auto center = view.WorldToScreen(place.Position());
    const auto side = view.WorldToScreen(place.Position() + place.Direction({1, 0, 0}) * size.X);
    const auto top = view.WorldToScreen(place.Position() + place.Direction({0, 0, 1}) * size.Y);
    return center && side && top ? std::optional(Outline{*center, *side - *center, *top - *center}) : std::nullopt;
}

std::optional<Outline> Standing(const SpriteRenderer& sprite, Vector2 size, const CameraView& view)
{
    const Matrix4& place = sprite.Object().ToWorld();
    const auto center = view.WorldToScreen(place.Position());
    if (!center)
        return std::nullopt;
    const Vector3 right = place.Direction({1, 0, 0}), up = place.Direction({0, 1, 0});
    // Lengths lose the sign of a scale, so it is found here. With the scale (-1, 1, 1) the cross
    // product is (0, 0, -1), its product with the third axis is -1, and the picture is mirrored.
    // Two negative axes cancel out.
    const float side = Dot(Cross(right, up), place.Direction({0, 0, 1})) < 0 ? -1.0f : 1.0f; // mirrored or not
    const Vector2 pixels = size * view.PixelsPerUnit(view.Depth(place.Position()));
    // The direction of the lower edge; the left edge is the same turned by a quarter. A roll of 90
    // gives (0, 1) and (-1, 0).
    const Vector2 sine{std::cos(Radians(sprite.Roll)), std::sin(Radians(sprite.Roll))};
    return Outline{*center + Vector2{0, pixels.Y * sprite.Rise},
                   sine * (pixels.X * sprite.Stretch.X * Magnitude(right) * side),
                   Vector2{-sine.Y, sine.X} * (pixels.Y * sprite.Stretch.Y * Magnitude(up))};
}
} // namespace

bool SpriteRenderer::Draw(DrawList& list, const CameraView& view)
{
    const PicturePtr& picture = !OwnerColors ? Picture
                                : HasRim     ? OwnerColors->ApplyWithRim(Picture)
                                             : OwnerColors->Apply(Picture);
    if (!picture || Height <= 0 || Tint.A <= 0)
        return false;
    // Measured on the plain picture, so that a rim adds to the outside and does not shrink the
    // body.
    const Vector2 size{Height * Picture->Size().X / Picture->Size().Y, Height};
    const auto outline = IsFlat ? LyingDown(Object().ToWorld(), size, view) : Standing(*this, size, view);
    if (!outline)
        return false;

    // A picture 100 wide that is 108 with its rim gives 0.04 on each side. The lower edge then
    // grows by 1.08, and the corner moves out by the same 0.04, which keeps the pivot in place.
    const Vector2 rim = (picture->Size() / Picture->Size() - Vector2{1, 1}) / 2; // on each side, as shares of the size
    const Vector2 across = outline->Across * (1 + 2 * rim.X), along = outline->Along * (1 + 2 * rim.Y);
    const Vector2 corner = outline->Foot - outline->Across * (Pivot.X + rim.X) - outline->Along * (Pivot.Y + rim.Y);
    const Vector2 corners[4] = {corner, corner + across, corner + across + along, corner + along};
    const auto [left, rightmost] = std::minmax({corners[0].X, corners[1].X, corners[2].X, corners[3].X});
    const auto [lower, upper] = std::minmax({corners[0].Y, corners[1].Y, corners[2].Y, corners[3].Y});
    if (rightmost < 0 || upper < 0 || left > view.WindowSize.X || lower > view.WindowSize.Y)
        return false;
    const float aspect = picture->Size().X / picture->Size().Y;
    // With the edges 200 and 40 and an aspect of 2, the height asked for is 100 and not 40, so the
    // width keeps its detail.
    const float drawnHeight = std::max(Magnitude(along), Magnitude(across) / aspect); // what lies flat is foreshortened
    const AtlasSlot pixels = list.PixelsOf(*picture, drawnHeight);
    list.Quad(pixels, corners, Tint);
    if (Glow.A > 0)
        list.Quad(pixels, corners, Glow.Faded(Tint.A), true);
    return true;
}
