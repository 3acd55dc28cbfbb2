#include "engine/ui/Build.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/FixedSize.h"
#include "engine/layout/GridLayout.h"
#include "engine/layout/RowLayout.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/ClipArea.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plate.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"

namespace
{
SceneObject& AddSized(SceneObject& parent, std::string name, Vector2 size)
{
    SceneObject& object = parent.AddChild(std::move(name));
    object.NeedRect().SetSizeDelta(size);
    return object;
}

Plate& AddPlate(SceneObject& object, const Color& face, float radius = Look::Radius, float depth = 0)
{
    auto& plate = object.Add<Plate>();
    plate.Face = face;
    plate.Radius = radius;
    plate.Depth = depth;
    return plate;
}

template <class Layout>
SceneObject& AddArranged(SceneObject& parent, std::string name, float spacing)
{
    SceneObject& object = parent.AddChild(std::move(name));
    object.Add<Layout>().Spacing = spacing;
    object.Add<FitContent>();
    return object;
}
} // namespace

ScreenCanvas& AddScreenCanvas(Scene& scene, std::string name, int sortingOrder)
{
    auto& canvas = scene.AddObject(std::move(name)).Add<ScreenCanvas>();
    canvas.SortingOrder = sortingOrder;
    return canvas;
}

Plate& AddPanel(SceneObject& parent, std::string name)
{
    return AddPlate(AddSized(parent, std::move(name), {400, 300}), Look::Panel, Look::Radius * 1.5f);
}

Image& AddImage(SceneObject& parent, std::string name, PicturePtr picture, Vector2 size)
{
    auto& image = AddSized(parent, std::move(name), size).Add<Image>();
    image.Picture = std::move(picture);
    image.KeepsAspect = true;
    return image;
}

Text& AddText(SceneObject& parent, std::string name, std::string text, float size)
{
    auto& words = AddSized(parent, std::move(name), {200, size * 1.4f}).Add<Text>();
    words.Style.Size = size;
    words.Style.Color = Look::Text;
    words.TakesHits = false;
    words.Set(std::move(text));
    return words;
}

Button& AddButton(SceneObject& parent, std::string text, std::function<void()> onPress)
{
    std::string name = text;
    return AddButton(parent, std::move(name), nullptr, std::move(text), std::move(onPress));
}

Button& AddButton(SceneObject& parent, std::string name, PicturePtr picture, std::string text,
                  std::function<void()> onPress)
{
    const float width = text.empty() ? Look::ButtonHeight : 200;
    SceneObject& object = AddSized(parent, std::move(name), {width, Look::ButtonHeight});
    SceneObject& content = object.AddChild("Content");
    content.Rect()->Fill(10, 10, Look::ButtonDepth, 0);
    auto& row = content.Add<RowLayout>();
    row.Spacing = 8;
    row.Align = Anchor::Center;
    if (picture)
        AddImage(content, "Picture", std::move(picture), {36, 36}).TakesHits = false;
    if (!text.empty()) {
        Text& words = AddText(content, "Text", std::move(text));
        words.Style.Bold = true;
        words.Style.Alignment = TextAlignment::Center;
        words.Shrinks = true;
    }
    auto& button = object.Add<Button>();
    button.Face = &AddPlate(object, Look::Button, Look::Radius, Look::ButtonDepth);
    button.Content = &content;
    if (onPress)
        button.OnPress.Subscribe(std::move(onPress));
    return button;
}

Toggle& AddToggle(SceneObject& parent, std::string text, bool value, std::function<void(bool)> onChanged)
{
    SceneObject& object = AddSized(parent, text, {240, 40});
    SceneObject& box = object.AddChild("Box");
    box.Rect()->Place(Anchor::Left, {0, 0}, {36, 36});
    AddPlate(box, Look::Field, 8);
    SceneObject& mark = box.AddChild("Mark");
    mark.Rect()->Fill(7);
    AddPlate(mark, Look::Accent, 5);
    Text& words = AddText(object, "Text", std::move(text));
    words.Rect().Fill(48, 0, 0, 0);
    words.TakesHits = true;

    auto& toggle = object.Add<Toggle>();
    toggle.Mark = &mark;
    toggle.SetQuietly(value);
    if (onChanged)
        toggle.OnChanged.Subscribe(std::move(onChanged));
    return toggle;
}

Slider& AddSlider(SceneObject& parent, std::string name, float value, std::function<void(float)> onChanged)
{
    SceneObject& object = AddSized(parent, std::move(name), {240, 40});
    object.Add<Image>().Tint = Colors::Clear; // so that all of it can be pressed
    SceneObject& groove = object.AddChild("Groove");
    groove.Rect()->Fill(0, 0, 14, 14);
    AddPlate(groove, Look::Field, 6);
    SceneObject& fill = groove.AddChild("Fill");
    fill.Rect()->Fill();
    AddPlate(fill, Look::Accent, 6);
    SceneObject& knob = groove.AddChild("Knob");
    knob.Rect()->SetSizeDelta({28, 28});
    AddPlate(knob, Look::Text, 14);

    auto& slider = object.Add<Slider>();
    slider.Fill = &fill;
    slider.Knob = &knob;
    slider.SetQuietly(value);
    if (onChanged)
        slider.OnChanged.Subscribe(std::move(onChanged));
    return slider;
}

TextField& AddTextField(SceneObject& parent, std::string name, std::string placeholder)
{
    SceneObject& object = AddSized(parent, std::move(name), {240, 48});
    AddPlate(object, Look::Field, 8);
    SceneObject& room = object.AddChild("Room");
    room.Rect()->Fill(12, 12, 0, 0);
    room.Add<ClipArea>();
    Text& hint = AddText(room, "Placeholder", std::move(placeholder));
    hint.Rect().Fill();
    hint.Style.Color = Look::FaintText;
    Text& words = AddText(room, "Text", "");
    words.Rect().Fill();
    words.Wraps = false;
    words.Style.HasTags = false;
    SceneObject& caret = room.AddChild("Caret");
    caret.Rect()->Place(Anchor::Left, {0, 0}, {2, 28});
    caret.Add<Image>().Tint = Look::Accent;

    return object.AddWith<TextField>([&](TextField& field) {
        field.Words = &words;
        field.Placeholder = &hint.Object();
        field.Caret = &caret;
    });
}

Dropdown& AddDropdown(SceneObject& parent, std::string name, const std::vector<std::string>& labels,
                      std::function<void(int)> onChanged)
{
    Button& button = AddButton(parent, std::move(name), nullptr, " ", {});
    Text& mark = AddText(button.Object(), "Mark", "▾");
    mark.Rect().Place(Anchor::Right, {-12, 2}, {24, 32});
    auto& dropdown = button.Object().Add<Dropdown>();
    dropdown.Shown = button.Object().GetBelow<Text>(true);
    dropdown.Add(labels);
    button.OnPress.Subscribe([&dropdown] { dropdown.Open(); });
    if (onChanged)
        dropdown.OnChanged.Subscribe(std::move(onChanged));
    return dropdown;
}

ScrollArea& AddScrollArea(SceneObject& parent, std::string name, bool sideways)
{
    SceneObject& object = AddSized(parent, std::move(name), {400, 300});
    object.Add<Image>().Tint = Colors::Clear; // so that it can be dragged between its children
    object.Add<ClipArea>();
    SceneObject& content = sideways ? AddRow(object, "Content") : AddColumn(object, "Content");
    content.Rect()->Place(Anchor::UpperLeft, {0, 0}, {100, 100});
    auto& area = object.Add<ScrollArea>();
    area.Content = &content;
    area.Sideways = sideways;
    area.UpAndDown = !sideways;
    return area;
}

void FixSize(Component& widget, float width, float height)
{
    auto& size = widget.Object().Add<FixedSize>();
    size.Width = width;
    size.Height = height;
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
