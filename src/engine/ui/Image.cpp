#include "engine/ui/Image.h"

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
    const Vector2 inPicture = (area.At(fraction) - shown.Lower()) / shown.Size();
    const bool isInside = inPicture.X >= 0 && inPicture.X <= 1 && inPicture.Y >= 0 && inPicture.Y <= 1;
    return isInside && Picture->OpacityAt(inPicture) >= HitOpacity;
}
