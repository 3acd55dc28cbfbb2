#include "engine/ui/Image.h"

namespace
{
// Where a place along a stretched side comes from, as a share of the picture: its borders have kept their width.
float ShareAlong(float place, float length, float before, float behind, float size)
{
    const float shrink = std::min(1.0f, length / std::max(before + behind, 0.001f));
    if (place < before * shrink)
        return place / shrink / size;
    if (length - place < behind * shrink)
        return 1 - (length - place) / shrink / size;
    return (before + size - behind) / 2 / size; // all between them is alike
}
} // namespace

Rectangle Image::PictureArea(const Rectangle& area) const
{
    if (!Picture || !KeepsAspect || area.IsEmpty())
        return area;
    const Vector2 size = Picture->Size();
    return Rectangle::Around(area.Center(), size * std::min(area.Width / size.X, area.Height / size.Y));
}

void Image::Draw(DrawList& list, const Rectangle& area)
{
    const Color color = Tint * Shade;
    const float amount = std::clamp(FillAmount, 0.0f, 1.0f);
    if (color.A <= 0 || area.IsEmpty() || (Fill != Filling::Whole && amount == 0))
        return;
    const Rectangle shown = PictureArea(area);
    if (Fill == Filling::Around)
        list.DrawPie(Picture.get(), shown, amount, color);
    else if (Picture && Covers) {
        const Vector2 share = area.Size() / Picture->Size();
        const float scale = std::max(share.X, share.Y);
        const Vector2 cut = (Vector2{1, 1} - share / scale) / 2;
        list.DrawPart(*Picture, Rectangle::Around(area.Center(), Picture->Size() * scale), cut, Vector2{1, 1} - cut,
                      color);
    } else if (Picture && Fill == Filling::Along)
        list.DrawPart(*Picture, shown, {0, 0}, {amount, 1}, color);
    else if (Picture)
        list.Draw(*Picture, shown, color);
    else {
        const float width = Fill == Filling::Along ? shown.Width * amount : shown.Width;
        list.FillRounded({shown.X, shown.Y, width, shown.Height}, std::min(Radius, width / 2), color);
    }
}

bool Image::IsHit(Vector2 fraction) const
{
    if (HitOpacity <= 0)
        return true;
    if (!Picture)
        return Tint.A >= HitOpacity;
    const Rectangle area = Rect().Area();
    const Rectangle shown = PictureArea(area);
    const Vector2 place = area.At(fraction) - shown.Lower(), size = Picture->Size();
    const PictureBorder& border = Picture->Border();
    const Vector2 inPicture = border.IsNone()
                                  ? place / shown.Size()
                                  : Vector2{ShareAlong(place.X, shown.Width, border.Left, border.Right, size.X),
                                            ShareAlong(place.Y, shown.Height, border.Lower, border.Upper, size.Y)};
    const bool isInside = inPicture.X >= 0 && inPicture.X <= 1 && inPicture.Y >= 0 && inPicture.Y <= 1;
    return isInside && Picture->OpacityAt(inPicture) >= HitOpacity;
}
