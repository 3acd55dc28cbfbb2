/*
 * Draws a short text on a rounded plate at its object's place on the screen. Configure only stores
 * text and colour, and the next Draw that has something to show lays the text out, which later
 * ones reuse. Sizes are counted in letters and scaled to pixels by one transform.
 */
#include "editor/view/MapLabel.h"

#include "engine/container/Container.h"
#include "engine/text/Fonts.h"
#include "look/Look.h"

namespace QvEd
{
namespace
{
constexpr float Height = 1.5f; // in letters, like what follows
constexpr float Border = 0.14f;
constexpr float Letters = 0.3f;   // in tiles
constexpr float LeastPixels = 11; // of letters, on a screen of this height; larger ones have larger letters
constexpr float UsualHeight = 720;

bool IsBright(const Color& color)
{
    // Green weighs most: pure green gives 0.6 and gets light letters, yellow gives 0.9 and gets
    // dark ones.
    return color.R * 0.3f + color.G * 0.6f + color.B * 0.1f > 0.7f;
}
} // namespace

void MapLabel::Inject(Container& services)
{
    _fonts = &services.Get<Fonts>();
}

void MapLabel::Configure(const std::string& text, const Color& plate)
{
    _text = text;
    _plate = plate;
    _isOld = true;
}

bool MapLabel::Draw(DrawList& list, const CameraView& view)
{
    const Vector3 place = Object().Position();
    const std::optional<Vector2> middle = view.WorldToScreen(place);
    if (!middle || _text.empty())
        return false;
    if (std::exchange(_isOld, false))
        _layout =
            TextLayout(*_fonts, _text, {.Size = 1, .Color = IsBright(_plate) ? Look::Ink : Look::Paper, .Bold = true});
    // Letters shrink with distance down to a least size. In a window 1080 high that is 11 * 1.5 =
    // 16.5 pixels; at 360 the factor 0.5 is raised to 0.75, which gives 8.25.
    const float letters = std::max(Letters * view.PixelsPerUnit(view.Depth(place)),
                                   LeastPixels * std::max(0.75f, view.WindowSize.Y / UsualHeight));
    // Never narrower than high, so a single letter still gets a round plate.
    const Vector2 size{std::max(Height, _layout.Size().X + 0.8f), Height};
    // The box grows with the row, because the plate is drawn that much further from the middle.
    if (!list.Clip().Overlaps(Rectangle::Around(*middle, size * (letters * float(Row + 2)))))
        return false;

    list.SetTransform(Matrix4::Placement({middle->X, middle->Y - (float(Row) + 0.3f) * (Height + Border) * letters, 0},
                                         {}, {letters, letters, 1}));
    // The larger dark plate goes first and remains visible as a border around the coloured one.
    list.FillRounded(Rectangle::Around({}, size + Vector2{Border, Border} * 2), Height / 2 + Border, Look::Ink);
    list.FillRounded(Rectangle::Around({}, size), Height / 2, _plate);
    list.Draw(_layout, {-_layout.Size().X / 2, _layout.Size().Y / 2});
    return true;
}
} // namespace QvEd
