#include "engine/ui/Text.h"
#include "engine/container/Container.h"
#include "engine/text/Fonts.h"
#include "engine/ui/ScreenPoint.h"

namespace
{
float FractionOf(TextAlignment alignment)
{
    return static_cast<float>(alignment) / 2; // left, centre, right
}
} // namespace

void Text::Inject(Container& services)
{
    _fonts = services.Find<Fonts>();
}

void Text::Set(std::string text)
{
    if (text == _text)
        return;
    _text = std::move(text);
    _shown.IsOld = _unbroken.IsOld = true;
    Rect().ContentChanged();
}

const TextLayout& Text::SetLines::For(Fonts* fonts, const std::string& text, const TextStyle& style, float width)
{
    if (fonts && (IsOld || Width != width || !(Style == style))) {
        Lines = TextLayout(*fonts, text, style, width);
        Style = style;
        Width = width;
        IsOld = false;
    }
    return Lines;
}

const TextLayout& Text::Lines() const
{
    const float width = Rect().Size().X;
    if (!Shrinks)
        return _shown.For(_fonts, _text, Style, Wraps ? width : TextLayout::Unlimited);
    TextStyle style = Style;
    if (const float wanted = PreferredSize(0); wanted > width && width > 0)
        style.Size *= width / wanted;
    return _shown.For(_fonts, _text, style, TextLayout::Unlimited);
}

Vector2 Text::UpperLeft(const Rectangle& area) const
{
    const Vector2 size = Lines().Size();
    // Wrapped lines stand aligned in the width already.
    const float x = Wraps && !Shrinks ? area.X : area.X + (area.Width - size.X) * FractionOf(Style.Alignment);
    return {x, area.Y + size.Y + (area.Height - size.Y) * VerticalAlign};
}

void Text::Draw(DrawList& list, const Rectangle& area)
{
    list.Draw(Lines(), UpperLeft(area), Shade);
}

int Text::LinkAt(Vector2 pixels, const Camera* camera) const
{
    const auto point = ScreenToLocal(Rect(), pixels, camera);
    if (!point)
        return -1;
    const Vector2 inText = *point - UpperLeft(Rect().Area());
    for (const TextLayout::Run& run : Lines().Runs())
        if (run.Link >= 0 && run.Area.Contains(inText))
            return run.Link;
    return -1;
}

float Text::PreferredSize(int axis) const
{
    if (axis == 1)
        return Lines().Size().Y;
    // A little more than measured, so that it is not broken at its own width.
    return std::ceil(_unbroken.For(_fonts, _text, Style, TextLayout::Unlimited).Size().X) + 1;
}
