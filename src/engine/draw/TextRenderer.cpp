/*
 * Lays out a text when it has changed and draws it upright in window pixels above its object. Set
 * only marks the layout as old, and the next Draw with something to show rebuilds it. Inject has
 * to come before that, since the layout needs the fonts.
 */
#include "engine/draw/TextRenderer.h"
#include "engine/container/Container.h"
#include "engine/text/Fonts.h"
#include <utility>

TextRenderer::TextRenderer(std::string_view text, const TextStyle& style) : _text(text), _style(style)
{
    Layer = WorldLayer::Above;
}

void TextRenderer::Inject(Container& services)
{
    _fonts = &services.Get<Fonts>();
}

void TextRenderer::Set(std::string_view text)
{
    // Compared before the text is replaced. An earlier change that was not yet drawn stays marked.
    _isOld |= text != _text;
    _text = text;
}

bool TextRenderer::Draw(DrawList& list, const CameraView& view)
{
    if (_text.empty() || Tint.A <= 0)
        return false;
    if (std::exchange(_isOld, false))
        _layout = TextLayout(*_fonts, _text, _style);

    const Matrix4& place = Object().ToWorld();
    std::optional<Vector2> foot = view.WorldToScreen(place.Position());
    if (!foot)
        return false;
    // Turns units of the layout into pixels.
    float scale = Magnitude(place.Direction({0, 1, 0})) * view.PixelsPerUnit(view.Depth(place.Position()));
    Vector2 size = _layout.Size() * scale;
    if (!Rectangle{0, 0, view.WindowSize.X, view.WindowSize.Y}.Overlaps(
            {foot->X - size.X / 2, foot->Y, size.X, size.Y}))
        return false;

    list.SetTransform(Matrix4::Placement({foot->X, foot->Y, 0}, {}, {scale, scale, 1}));
    Vector2 corner{-_layout.Size().X / 2, _layout.Size().Y};
    if (HasOutline) {
        // A 24th of the height, but at least one pixel: 48 pixels give 2, and 12 give 1. Dividing
        // by the scale returns to units of the layout.
        float step = std::max(1.0f, size.Y / 24) / scale;
        list.SetTint({0, 0, 0, Tint.A * 0.6f});
        for (Vector2 side : {Vector2{-1, 0}, {1, 0}, {0, -1}, {0, 1}})
            list.Draw(_layout, corner + side * step);
        list.SetTint(Colors::White);
    }
    list.Draw(_layout, corner, Tint);
    return true;
}
