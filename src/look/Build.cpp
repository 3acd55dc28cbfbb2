/*
 * Builds the parts of screens as small trees of scene objects: a named child is added, sized and
 * given its components, and the piece a caller will want to place or change is returned. Larger
 * parts are put together from smaller ones. Sheets, veils, lines and bars begin as AddPicture and
 * then change what it has set, so a new default there reaches all of them. Pictures and sounds
 * come from the Assets service, reached through whatever scene object is at hand.
 */
#include "look/Build.h"

#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/framework/SafeAreaController.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/FixedSize.h"
#include "engine/layout/GridLayout.h"
#include "engine/layout/RowLayout.h"
#include "engine/scene/Scene.h"
#include "engine/sound/SoundEffectsManager.h"
#include "engine/ui/ClipArea.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Text.h"
#include "look/motion/CountingNumber.h"

namespace
{
SceneObject& AddSized(SceneObject& parent, std::string name, Vector2 size)
{
    SceneObject& object = parent.AddChild(std::move(name));
    object.Rect()->SetSizeDelta(size);
    return object;
}

// For layouts whose Spacing is a single number. AddGrid goes its own way, as its spacing has two,
// and it adds no FitContent, so the size of a grid is left to the caller.
template <class Layout>
SceneObject& AddArranged(SceneObject& parent, std::string name, float spacing)
{
    SceneObject& object = parent.AddChild(std::move(name));
    object.Add<Layout>().Spacing = spacing;
    object.Add<FitContent>();
    return object;
}

// The addresses must stay in the order of Sheet, whose value is the index.
const char* AddressOf(Sheet sheet)
{
    constexpr const char* addresses[] = {"Pictures/panels/panel", "Pictures/panels/panel_inset",
                                         "Pictures/panels/panel_dusk", "Pictures/panels/panel_dark"};
    return addresses[static_cast<int>(sheet)];
}
} // namespace

ScreenCanvas& AddScreenCanvas(Scene& scene, std::string name, int sortingOrder)
{
    auto& canvas = scene.AddObject(std::move(name)).Add<ScreenCanvas>();
    canvas.SortingOrder = sortingOrder;
    return canvas;
}

SceneObject& AddSafeArea(SceneObject& canvas)
{
    return canvas.AddChild("Safe", [](SceneObject& safe) {
        safe.Rect()->Fill();
        safe.Add<SafeAreaController>().SafeAreaList = {safe.Rect()};
    });
}

PicturePtr FindPicture(const SceneObject& near, std::string_view address)
{
    return near.Services().Get<Assets>().Get<Picture>(address);
}

// The picture may be empty: veils, lines and bars have none and show only their tint. Hits are off
// so that a picture on top of a button doesn't catch its presses; who needs them turns them on
// afterwards.
Image& AddPicture(SceneObject& parent, std::string name, PicturePtr picture, Vector2 size)
{
    auto& image = AddSized(parent, std::move(name), size).Add<Image>();
    image.Picture = std::move(picture);
    image.KeepsAspect = true;
    image.TakesHits = false;
    return image;
}

Image& AddPicture(SceneObject& parent, std::string name, std::string_view address, Vector2 size)
{
    return AddPicture(parent, std::move(name), FindPicture(parent, address), size);
}

Image& AddSheet(SceneObject& parent, std::string name, std::string_view address)
{
    // The size is only a start, since Fill replaces it below.
    Image& image = AddPicture(parent, std::move(name), address, {100, 100});
    image.KeepsAspect = false;
    image.Rect().Fill();
    return image;
}

// The height follows the letters, so size 30 makes a box 42 high. The width of 200 is a start for
// callers to change.
Text& AddWords(SceneObject& parent, std::string name, std::string text, float size, const Color& color)
{
    auto& words = AddSized(parent, std::move(name), {200, size * 1.4f}).Add<Text>();
    words.Style = {.Size = size, .Color = color, .Bold = true, .Alignment = TextAlignment::Center};
    words.Shrinks = true;
    words.TakesHits = false;
    words.Set(std::move(text));
    return words;
}

Text& AddParagraph(SceneObject& parent, std::string name, std::string text, float width, float size, const Color& color)
{
    Text& words = AddWords(parent, std::move(name), std::move(text), size, color);
    words.Style.Alignment = TextAlignment::Left;
    words.Shrinks = false;
    words.VerticalAlign = 1;
    words.Rect().SetWidth(width);
    // The width above serves a paragraph that stands alone; this one holds it inside a layout,
    // which would otherwise go by the words. The height is left out, so it still follows the
    // number of lines.
    FixSize(words, width);
    return words;
}

// The picture sits on the panel itself, not on a child as with AddSheet, and keeps the Image
// defaults for hits and proportions.
SceneObject& AddPanel(SceneObject& parent, std::string name, Vector2 size, Sheet sheet)
{
    SceneObject& panel = AddSized(parent, std::move(name), size);
    panel.Add<Image>().Picture = FindPicture(parent, AddressOf(sheet));
    return panel;
}

Image& AddSea(SceneObject& canvas)
{
    Image& sea = AddSheet(canvas, "Sea", "Pictures/panels/sea");
    sea.Covers = true;
    sea.TakesHits = true;
    // Below the screen: seen when a phone's keyboard has moved all of it up.
    Image& depth = AddPicture(sea.Object(), "Depth", PicturePtr(), {});
    depth.Tint = Look::DeepSea;
    depth.KeepsAspect = false;
    // Both anchors lie on the lower edge, from corner to corner, so a width of 0 means as wide as
    // the sea. With the pivot at the top, the 720 hang down from that edge.
    depth.Rect().SetPivot(Anchor::Upper).SetAnchors({0, 0}, {1, 0}).SetAnchoredPosition({}).SetSizeDelta({0, 720});
    return sea;
}

Image& AddVeil(SceneObject& parent)
{
    Image& veil = AddPicture(parent, "Veil", PicturePtr(), {});
    veil.KeepsAspect = false;
    veil.Rect().Fill();
    veil.Tint = Look::Veil;
    veil.TakesHits = true;
    return veil;
}

Image& AddLine(SceneObject& parent, std::string name, float width)
{
    Image& line = AddPicture(parent, std::move(name), PicturePtr(), {width, 4});
    line.Tint = Look::PaperLine;
    // Half the height of 4, which rounds the ends.
    line.Radius = 2;
    line.KeepsAspect = false;
    return line;
}

// The sheets must stay in the order of Ribbon. The subtitle decides the layout of the title, so it
// is tested before it is moved away.
SceneObject& AddRibbon(SceneObject& parent, std::string name, std::string title, std::string subtitle, Ribbon ribbon)
{
    constexpr const char* sheets[] = {"Pictures/panels/title_dusk", "Pictures/panels/title_gold",
                                      "Pictures/panels/title"};
    SceneObject& object = AddSized(parent, std::move(name), {420, 84});
    object.Add<Image>().Picture = FindPicture(parent, sheets[static_cast<int>(ribbon)]);
    const Color& color = ribbon == Ribbon::Gold ? Look::Ink : Look::Paper;
    // With a subtitle the title's lower margin grows from 6 to 32 and the upper one from 2 to 12.
    // That leaves 84 - 32 - 12 = 40 for letters of 28; without one there are 76 for the larger
    // letters.
    const float below = subtitle.empty() ? 0 : 26;
    AddWords(object, "Title", std::move(title), subtitle.empty() ? Look::TitleSize : 28, color)
        .Rect()
        .Fill(24, 24, 6 + below, subtitle.empty() ? 2.0f : 12.0f);
    if (!subtitle.empty())
        AddWords(object, "Subtitle", std::move(subtitle), Look::SmallSize, color)
            .Rect()
            .Place(Anchor::Lower, {0, 12}, {372, 28});
    return object;
}

SceneObject& AddRow(SceneObject& parent, std::string name, float spacing)
{
    SceneObject& row = AddArranged<RowLayout>(parent, std::move(name), spacing);
    row.Get<RowLayout>()->Align = Anchor::Left;
    return row;
}

SceneObject& AddColumn(SceneObject& parent, std::string name, float spacing)
{
    return AddArranged<ColumnLayout>(parent, std::move(name), spacing);
}

SceneObject& AddGrid(SceneObject& parent, std::string name, Vector2 cellSize, float spacing)
{
    SceneObject& object = parent.AddChild(std::move(name));
    auto& grid = object.Add<GridLayout>();
    grid.CellSize = cellSize;
    grid.Spacing = {spacing, spacing};
    return object;
}

// The outer object is the window that clips and takes drags; the row or column inside it is what
// moves. Callers add their entries to the area's Content, not to the area itself.
ScrollArea& AddScrollArea(SceneObject& parent, std::string name, bool sideways)
{
    SceneObject& object = AddSized(parent, std::move(name), {400, 300});
    object.Add<Image>().Tint = Colors::Clear; // so that it can be dragged between its children
    object.Add<ClipArea>();
    SceneObject& content = sideways ? AddRow(object, "Content") : AddColumn(object, "Content");
    // Pinned to the upper left, so that a list begins with its first entry. The size is a start
    // until FitContent goes by the children.
    content.Rect()->Place(Anchor::UpperLeft, {0, 0}, {100, 100});
    auto& area = object.Add<ScrollArea>();
    area.Content = &content;
    area.Sideways = sideways;
    area.UpAndDown = !sideways;
    return area;
}

// A second call for the same widget changes the FixedSize it already has instead of adding
// another. The sizes are plain fields, so ContentChanged has to announce them to the layout.
void FixSize(Component& widget, float width, float height)
{
    auto* known = widget.Object().Get<FixedSize>();
    FixedSize& size = known ? *known : widget.Object().Add<FixedSize>();
    size.Width = width;
    size.Height = height;
    widget.Rect().ContentChanged();
}

// The counter shares an object with the words and is what callers get: later amounts go through
// it, not through the text.
CountingNumber& AddAmount(SceneObject& parent, std::string name, std::string_view picture, int amount)
{
    SceneObject& chip = AddPanel(parent, std::move(name), {164, 76}, Sheet::Dark);
    AddPicture(chip, "Picture", picture, {44, 44}).Rect().Place(Anchor::Left, {16, 3}, {44, 44});
    Text& words = AddWords(chip, "Amount", std::to_string(amount), Look::ButtonSize, Look::Paper);
    // The picture ends at 16 + 44 = 60, so the number starts just after it.
    words.Rect().Fill(64, 14, 6, 0);
    auto& number = words.Object().Add<CountingNumber>();
    number.Show(amount);
    return number;
}

Text& AddPriceChip(SceneObject& card, int energy)
{
    SceneObject& chip = card.AddChild("Price");
    chip.Rect()->Place(Anchor::Lower, {0, 0}, {92, 38});
    AddSheet(chip, "Sheet", "Pictures/panels/chip").TakesHits = true; // a part of it lies beside the picture
    AddPicture(chip, "Energy", "Pictures/hud/energy", {}).Rect().Place(Anchor::Left, {8, 0}, {26, 26});
    Text& amount = AddWords(chip, "Amount", std::to_string(energy), 26);
    amount.Rect().Fill(32, 10, 0, 0);
    return amount;
}

// Returns the inner bar, whose FillAmount is to be set. To move the whole thing, place its parent;
// the bar itself keeps its margin of 5 within the back.
Image& AddBar(SceneObject& parent, std::string name, Vector2 size, const Color& color)
{
    SceneObject& object = AddSized(parent, std::move(name), size);
    AddSheet(object, "Back", "Pictures/panels/bar_back");
    Image& bar = AddPicture(object, "Bar", PicturePtr(), {});
    bar.KeepsAspect = false;
    bar.Rect().Fill(5);
    // Half of what the margins of 5 leave: a bar 30 high has 20 inside and a radius of 10, which
    // makes round ends. The height must therefore be more than 10.
    bar.Radius = (size.Y - 10) / 2;
    bar.Tint = color;
    bar.Fill = Image::Filling::Along;
    return bar;
}

Image& AddCardBar(SceneObject& card)
{
    SceneObject& object = card.AddChild("Progress");
    // The price chip reaches up to 38 from the same edge, so at 42 the two don't touch.
    object.Rect()->Place(Anchor::Lower, {0, 42}, {78, 14});
    AddSheet(object, "Back", "Pictures/panels/health_back");
    Image& bar = AddSheet(object, "Bar", "Pictures/panels/health_fill");
    // Replaces the full Fill of AddSheet, so that a rim of 3 of the back stays visible.
    bar.Rect().Fill(3);
    bar.Tint = Look::Good;
    bar.Fill = Image::Filling::Along;
    return bar;
}

// The object only leads to the services; its position plays no part. The name comes without its
// folder: "click" becomes "Sounds/click".
void PlaySound(const SceneObject& near, std::string_view name)
{
    const auto clip = near.Services().Get<Assets>().Get<AudioClip>("Sounds/" + std::string(name));
    near.Services().Get<SoundEffectsManager>().Answer(clip);
}
