/*
 * Builds the widgets that are pressed, dragged or typed into and joins them to the callbacks of
 * the caller. Buttons have two roots: AddEmptyButton makes a plate with a Content child, on which
 * labelled buttons, ways back and dropdowns are built, and AddBareButton makes a clear rectangle
 * for checkboxes, options and tabs. Starting values are set before a caller's callback is
 * subscribed, so that building a widget isn't reported as a change. Callbacks are optional, and
 * empty ones are left out.
 */
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/ClipArea.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "look/Build.h"
#include "look/tabs/TabFace.h"
#include "look/widgets/Dropdown.h"
#include "look/widgets/UICheckboxButton.h"

namespace
{
constexpr Vector2 BoxSize{54, 54};

Color InkOn(Plate plate)
{
    return plate == Plate::Red ? Look::Paper : Look::Ink;
}

// A button without a plate: all of its rectangle can be pressed.
SceneObject& AddBareButton(SceneObject& parent, std::string name, Vector2 size, const SceneObject::Build& build)
{
    return parent.AddChild(std::move(name), [&](SceneObject& object) {
        object.Rect()->SetSizeDelta(size);
        object.Add<Image>().Tint = Colors::Clear;
        object.Add<Button>().OnPress.Subscribe([&object] { PlaySound(object, "click"); });
        // Comes last, because AddBox looks up the Button added above.
        build(object);
    });
}

// The callback isn't passed on to AddButton but subscribed here, after the sound, as it may well
// close the window that holds the button.
Button& AddWayBack(SceneObject& parent, const char* name, const char* picture, std::function<void()> onPress)
{
    Button& button = AddButton(parent, name, Plate::Paper, {"", picture});
    button.OnPress.Subscribe([&button] { PlaySound(button.Object(), "back"); });
    if (onPress)
        button.OnPress.Subscribe(std::move(onPress));
    return button;
}

// The line must already have its Button, which the checkbox takes over. The callback is a
// reference to the caller's own parameter and is moved out of it.
void AddBox(SceneObject& line, Vector2 side, bool isChecked, std::function<void(bool)>& onToggled)
{
    SceneObject& box = line.AddChild("Box");
    // Side is an anchor: an X of 0 is the left edge, where the box moves 2 to the right; otherwise
    // it moves 2 to the left, so it stays inside the line either way.
    box.Rect()->Place(side, {side.X == 0 ? 2.0f : -2.0f, 0}, BoxSize);
    AddSheet(box, "Empty", "Pictures/panels/field");
    SceneObject& checked = AddSheet(box, "Checked", "Pictures/panels/field").Object();
    // A child of the checked sheet, so that it comes and goes with it.
    AddPicture(checked, "Tick", "Pictures/hud/check", {44, 44});
    UICheckboxButton& checkbox = line.Add<UICheckboxButton>();
    checkbox.Button = line.Get<Button>();
    checkbox.EmptyCheckboxComp = box.Find("Empty");
    checkbox.CheckedCheckboxComp = &checked;
    checkbox.Checked = isChecked;
    if (onToggled)
        checkbox.OnToggled.Subscribe(std::move(onToggled));
}
} // namespace

Button& AddEmptyButton(SceneObject& parent, std::string name, Plate plate, std::function<void()> onPress)
{
    SceneObject& made = parent.AddChild(std::move(name), [&](SceneObject& object) {
        object.Rect()->SetSizeDelta({Look::Thumb, Look::Thumb});
        SceneObject& content = object.AddChild("Content");
        // With 16 below and 8 above, the content sits 4 higher than the middle of the button.
        content.Rect()->Fill(12, 12, 16, 8);
        Button& button = object.Add<Button>();
        button.Face = &object.Add<Image>();
        button.Content = &content;
        // Needs the Face and Content set above, since it ends by showing the button.
        ChangePlate(button, plate);
        button.OnPress.Subscribe([&object] { PlaySound(object, "click"); });
        button.OnRefused.Subscribe([&object] { PlaySound(object, "refused"); });
        // Calling an empty std::function throws, so it must not be subscribed.
        if (onPress)
            button.OnPress.Subscribe(std::move(onPress));
    });
    return *made.Get<Button>();
}

// The names must stay in the order of Plate. Blue, for example, takes "button_blue" and
// "button_blue_pressed", while the picture for a button that is off is the same for all plates.
void ChangePlate(Button& button, Plate plate)
{
    constexpr const char* names[] = {"button", "button_blue", "button_yellow", "button_red", "button_paper"};
    const std::string address = std::string("Pictures/panels/") + names[static_cast<int>(plate)];
    button.Pictures = {FindPicture(button.Object(), address), FindPicture(button.Object(), address + "_pressed"),
                       FindPicture(button.Object(), "Pictures/panels/button_off")};
    button.Show();
}

// A picture alone is larger, keeps the square shape of AddEmptyButton and gets no "Text" child.
// With words, or with neither, the button becomes 260 wide and has one.
Button& AddButton(SceneObject& parent, std::string name, Plate plate, Label label, std::function<void()> onPress)
{
    Button& button = AddEmptyButton(parent, std::move(name), plate, std::move(onPress));
    RowLayout& row = button.Content->Add<RowLayout>();
    row.Spacing = 10;
    row.Align = Anchor::Center;
    if (!label.Picture.empty())
        AddPicture(*button.Content, "Picture", label.Picture, label.Words.empty() ? Vector2{52, 52} : Vector2{44, 44});
    if (label.Words.empty() && !label.Picture.empty())
        return button;
    button.Rect().SetSizeDelta({260, Look::Thumb});
    AddWords(*button.Content, "Text", std::move(label.Words), Look::ButtonSize, InkOn(plate));
    return button;
}

Button& AddCloseButton(SceneObject& window, std::function<void()> onPress)
{
    Button& close = AddWayBack(window, "Close", "Pictures/hud/close", std::move(onPress));
    // Only the anchor and position change; the square size from AddEmptyButton stays.
    close.Rect().SetAnchor(Anchor::UpperRight).SetAnchoredPosition({-12, -12});
    return close;
}

Button& AddBackButton(SceneObject& screen, std::function<void()> onPress)
{
    Button& back = AddWayBack(screen, "Back", "Pictures/hud/arrow_left", std::move(onPress));
    // Y counts upwards, so the negative margin moves the button down into the screen.
    back.Rect().Place(Anchor::UpperLeft, {Look::Margin, -Look::Margin}, {Look::Thumb, Look::Thumb});
    return back;
}

UICheckboxButton& AddCheckbox(SceneObject& parent, std::string text, bool isChecked,
                              std::function<void(bool)> onToggled, const Color& color)
{
    // The words serve twice, as name and as label. Each is moved away from its own string, so the
    // copy has to be made first.
    std::string name = text;
    SceneObject& line = AddBareButton(parent, std::move(name), {240, Look::Thumb}, [&](SceneObject& object) {
        AddBox(object, Anchor::Left, isChecked, onToggled);
        Text& words = AddWords(object, "Text", std::move(text), Look::TextSize, color);
        words.Style.Alignment = TextAlignment::Left;
        words.Rect().Fill(BoxSize.X + 14, 0, 0, 0);
    });
    return *line.Get<UICheckboxButton>();
}

UICheckboxButton& AddOption(SceneObject& parent, std::string text, std::string_view picture, bool isChecked,
                            std::function<void(bool)> onToggled)
{
    std::string name = text;
    SceneObject& line = AddBareButton(parent, std::move(name), {620, Look::Thumb}, [&](SceneObject& object) {
        AddPicture(object, "Picture", picture, {}).Rect().Place(Anchor::Left, {8, 0}, {44, 44});
        Text& words = AddWords(object, "Text", std::move(text), Look::ButtonSize);
        words.Style.Alignment = TextAlignment::Left;
        // The box takes 54 + 2 = 56 at the right end, so the margin of 80 keeps long words 24 away
        // from it.
        words.Rect().Fill(72, 80, 0, 0);
        AddBox(object, Anchor::Right, isChecked, onToggled);
        Image& rule = AddLine(object, "Line", 0);
        // Stretched along the lower edge from corner to corner: the width of 0 adds nothing to
        // that of the option.
        rule.Rect().SetAnchors({0, 0}, {1, 0}).SetSizeDelta({0, 4});
    });
    return *line.Get<UICheckboxButton>();
}

Slider& AddSlider(SceneObject& parent, std::string name, float value, std::function<void(float)> onChanged)
{
    SceneObject& object = parent.AddChild(std::move(name), [&](SceneObject& made) {
        made.Rect()->SetSizeDelta({320, 64});
        made.Add<Image>().Tint = Colors::Clear; // so that all of it can be pressed
        Image& groove = AddSheet(made, "Groove", "Pictures/panels/bar_back");
        groove.Rect().SetAnchors({0, 0.5f}, {1, 0.5f}).SetSizeDelta({0, 28});
        SceneObject& room = groove.Object().AddChild("Room");
        // Fill and knob live in this inner part of the groove. Its height is 28 - 2 * 6 = 16, so
        // the fill's radius of 8 gives round ends; the knob is larger and stands out above and
        // below.
        room.Rect()->Fill(6);
        Image& fill = AddPicture(room, "Fill", PicturePtr(), {});
        fill.KeepsAspect = false;
        fill.Tint = Look::Good;
        fill.Radius = 8;
        fill.Rect().Fill();
        Image& knob = AddPicture(room, "Knob", "Pictures/panels/knob", {52, 52});
        auto& slider = made.Add<Slider>();
        slider.Fill = &fill.Object();
        slider.Knob = &knob.Object();
        // After the fill and knob are known, which show the value, and without telling anyone.
        slider.SetQuietly(value);
        if (onChanged)
            slider.OnChanged.Subscribe(std::move(onChanged));
    });
    return *object.Get<Slider>();
}

TextField& AddTextField(SceneObject& parent, std::string name, std::string placeholder)
{
    SceneObject& object = parent.AddChild(std::move(name), [&](SceneObject& made) {
        made.Rect()->SetSizeDelta({400, 84});
        made.Add<Image>().Picture = FindPicture(parent, "Pictures/panels/field");
        SceneObject& room = made.AddChild("Room");
        room.Rect()->Fill(24, 24, 8, 8);
        // Text longer than the field is cut off at the edges of the room.
        room.Add<ClipArea>();
        Text& hint = AddWords(room, "Placeholder", std::move(placeholder), Look::ButtonSize, Look::QuietInk);
        Text& words = AddWords(room, "Text", "", Look::ButtonSize);
        // Hint and text fill the same room from the left, so typing begins where the hint began,
        // at the caret's starting place.
        for (Text* text : {&hint, &words}) {
            text->Rect().Fill();
            text->Style.Alignment = TextAlignment::Left;
        }
        // What is typed stays on one line at one size, and tags in it count as plain letters.
        words.Shrinks = words.Wraps = words.Style.HasTags = false;
        SceneObject& caret = room.AddChild("Caret");
        caret.Rect()->Place(Anchor::Left, {0, 0}, {3, 36});
        caret.Add<Image>().Tint = Look::Ink;
        SceneObject& line = room.AddChild("Composed");
        // No width yet, so nothing of it is seen until the field gives it some.
        line.Rect()->Place(Anchor::Left, {0, -20}, {0, 3});
        line.Add<Image>().Tint = Look::Ink;
        auto& field = made.Add<TextField>();
        field.ComposedLine = &line;
        field.Words = &words;
        field.Placeholder = &hint.Object();
        field.Caret = &caret;
    });
    return *object.Get<TextField>();
}

Dropdown& AddDropdown(SceneObject& parent, std::string name, const std::vector<std::string>& labels,
                      std::function<void(int)> onChanged)
{
    // The label is a blank whose only use is the "Text" child, which becomes the dropdown's Shown
    // below.
    Button& button = AddButton(parent, std::move(name), Plate::Paper, " ");
    button.Rect().SetSizeDelta({320, Look::Thumb});
    // The arrow takes 22 + 32 = 54 at the right, so the words end at 60.
    button.Content->Rect()->Fill(20, 60, 16, 8);
    AddPicture(button.Object(), "Arrow", "Pictures/hud/arrow_down", {}).Rect().Place(Anchor::Right, {-22, 4}, {32, 32});
    auto& dropdown = button.Object().Add<Dropdown>();
    dropdown.Shown = button.Content->GetBelow<Text>(true);
    dropdown.Add(labels);
    button.OnPress.Subscribe([&dropdown] { dropdown.Open(); });
    if (onChanged)
        dropdown.OnChanged.Subscribe(std::move(onChanged));
    return dropdown;
}

// A tab is 112 wide, and the padding of 8 on either side makes up the bar's 128. The height of 400
// is a start, as FitContent goes by the tabs.
SceneObject& AddTabBar(SceneObject& parent, std::string name)
{
    SceneObject& bar = AddPanel(parent, std::move(name), {128, 400}, Sheet::Dark);
    auto& column = bar.Add<ColumnLayout>();
    column.Padding = {8, 8, 10, 14};
    column.Spacing = 4;
    bar.Add<FitContent>();
    bar.Rect()->Place(Anchor::Left, {Look::Margin, 0}, {128, 400});
    return bar;
}

Button& AddTab(SceneObject& parent, std::string name, Label label)
{
    SceneObject& tab = AddBareButton(parent, std::move(name), {112, 104}, [&](SceneObject& object) {
        Image& chosen = AddSheet(object, "Chosen", "Pictures/panels/button_paper");
        // The negative margin makes the sheet 6 larger than the tab on each side: 124 wide, which
        // still fits into the bar's 128.
        chosen.Rect().Fill(-6);
        auto& face = object.Add<TabFace>();
        face.Chosen = &chosen.Object();
        // Asked before the words are moved into the text. With words the picture moves up to make
        // room for them.
        const bool hasWords = !label.Words.empty();
        AddPicture(object, "Picture", label.Picture, {})
            .Rect()
            .Place(Anchor::Center, {0, hasWords ? 16.0f : 2.0f}, {52, 52});
        if (hasWords) {
            face.Words = &AddWords(object, "Text", std::move(label.Words), 21, Look::Paper);
            face.Words->Rect().Place(Anchor::Lower, {0, 10}, {104, 30});
        }
        // A tab starts out as not chosen. This comes last, when the face has its sheet and, if
        // there are any, its words.
        face.Show(false);
    });
    return *tab.Get<Button>();
}
