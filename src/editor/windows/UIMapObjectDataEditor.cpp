/*
 * Builds a form for one map object at run time and writes edits straight into its record. Populate
 * visits the object, AddFields walks its record and the records it is built on, and AddValue picks
 * a widget by the field's type. The widgets keep references into the record, so their edits go
 * through Write, which does nothing once _object is null. Closing runs through the window's
 * OnDismissed, which clears _object; an undo or the removal of the object closes the form too.
 */
#include "editor/windows/UIMapObjectDataEditor.h"

#include "base/Log.h"
#include "base/Text.h"
#include "editor/map/MapEditorSession.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "look/Build.h"
#include "look/widgets/Dropdown.h"
#include "look/widgets/UICheckboxButton.h"
#include "look/windows/UIWindow.h"

#include <charconv>

namespace QvEd
{
namespace
{
constexpr float Width = 540;
constexpr float RowHeight = 92;
constexpr float Inside = Width - 2 * Look::Padding;

// The argument serves to pick the overload; its value is not used.
std::span<const QvSim::ResourcePatchAmount> ValuesOf(QvSim::ResourcePatchAmount)
{
    return Data::CustomMap::EnumValuesResourcePatchAmount();
}
std::span<const QvSim::NexusResourcePatchLocation> ValuesOf(QvSim::NexusResourcePatchLocation)
{
    return Data::CustomMap::EnumValuesNexusResourcePatchLocation();
}
const char* NameOf(QvSim::ResourcePatchAmount value)
{
    return Data::CustomMap::EnumNameResourcePatchAmount(value);
}
const char* NameOf(QvSim::NexusResourcePatchLocation value)
{
    return Data::CustomMap::EnumNameNexusResourcePatchLocation(value);
}
} // namespace

UIMapObjectDataEditor& UIMapObjectDataEditor::AddTo(SceneObject& screen)
{
    UIWindow& window = AddUIWindow(screen, "ObjectEditor", "No Object", {Width, 660}, false);
    SceneObject& object = window.Object();
    object.Rect()->Place(Anchor::Right, {-12, -14}, {Width, 660});
    object.SetActive(false);
    return object.AddWith<UIMapObjectDataEditor>([&](UIMapObjectDataEditor& made) {
        made._window = &window;
        made._valueContainer = &AddColumn(object, "Values", 0);
        made._valueContainer->Rect()->Place(Anchor::Upper, {0, -52}, {Inside, 100});
        AddButton(object, "Done", Plate::Green, {"Done", "Pictures/hud/check"}, [&made] { made.Close(); })
            .Rect()
            .Place(Anchor::Lower, {0, 28}, {240, Look::Thumb});
    });
}

void UIMapObjectDataEditor::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
    _undoManager = &services.Get<MapEditorUndoManager>();
    // An undo may change the very record that the widgets show and refer to, so the form doesn't
    // outlive it.
    _undoManager->OnUndone.Subscribe([this] { Close(); }).AddTo(*this);
    _session->Map()
        .Objects.OnRemoved
        .Subscribe([this](const MapObjectBase& object) {
            // Compared by address: the removal of another object leaves the form open.
            if (&object == _object)
                Close();
        })
        .AddTo(*this);
    // However the window is dismissed, by Close or otherwise, _object is cleared here.
    _window->OnDismissed
        .Subscribe([this] {
            _object = nullptr;
            if (_visit.Number == 0)
                Log::Detail("NO UNDO");
        })
        .AddTo(*this);
}

void UIMapObjectDataEditor::Close()
{
    if (_object)
        _window->Dismiss();
}

void UIMapObjectDataEditor::Populate(MapObjectBase& object)
{
    // Must come before _object is set, since the dismissal clears it.
    Close();
    // The rows of the last object go before new ones come. The loop relies on Destroy taking the
    // child out of the list at once.
    while (!_valueContainer->Children().empty())
        _valueContainer->Children().back()->Destroy();
    _object = &object;
    // A fresh step, so that one undo doesn't reach into the visit before.
    _visit = {};
    VisitObject(object, [this](auto& known) { AddFields(known.Data); });
    _window->SetTitle(object.ObjectName());
    _window->Show();
}

template <class Other>
void UIMapObjectDataEditor::AddValue(std::string_view name, Other& value, const char*)
{
    if constexpr (std::is_enum_v<Other>) {
        const auto values = ValuesOf(value);
        std::vector<std::string> labels;
        for (const Other one : values)
            labels.emplace_back(NameOf(one));
        const auto place = std::ranges::find(values, value);
        // Labels and values share one order, so the index of a choice finds its value. A value not
        // in the list shows as the first choice, and the record stays as it is until one is
        // picked.
        AddChoice(name, labels, place == values.end() ? 0 : int(place - values.begin()),
                  [this, name, &value, values](int index) { Write(name, value, values[std::size_t(index)]); });
    } else {
        Log::Error(
            Format("Unsupported field type: {0} for {1}", std::is_integral_v<Other> ? "UInt16" : "Single", name));
    }
}

// Its own fields first, then those of what it is built on.
template <class Record, class Shown>
void UIMapObjectDataEditor::AddFields(Record& record)
{
    // One hint for the whole record, empty where the type has none. Of the widgets here the text
    // field takes it.
    const char* hint = "";
    if constexpr (requires { Record::EditorTooltip_PositionId; })
        hint = Record::EditorTooltip_PositionId;
    Shown::Fields::VisitOwn(static_cast<Shown&>(record), [&](std::string_view name, auto& value, bool isHidden) {
        if (!isHidden)
            AddValue(name, value, hint);
    });
    // Record stays the same while Shown steps down to the base, so the hint is still looked up on
    // the full type. A void BaseRecord ends the recursion.
    if constexpr (!std::is_void_v<typename Shown::Fields::BaseRecord>)
        AddFields<Record, typename Shown::Fields::BaseRecord>(record);
}

template <class T>
void UIMapObjectDataEditor::Write(std::string_view name, T& field, T value)
{
    // _object is tested first: once it is null, field may refer to a record that is gone. Equal
    // values return too, so leaving a field unchanged makes no undo step.
    if (!_object || field == value)
        return;
    if (_visit.Number == 0)
        Log::Detail("SAVED");
    if constexpr (std::same_as<T, std::string>)
        Log::Detail("CHANGED {0} to {1}", name, value);
    else
        Log::Detail("CHANGED");
    // Must come before the assignment, so that the old values are kept. The same _visit is passed
    // at each write, which makes the edits of one visit a single step.
    _undoManager->KeepObjects(_visit);
    field = std::move(value);
    _session->Map().Objects.OnChanged.Publish(*_object);
}

SceneObject& UIMapObjectDataEditor::AddRow(std::string_view name)
{
    SceneObject& row = _valueContainer->AddChild(std::string(name));
    row.Rect()->SetSizeDelta({Inside, RowHeight});
    Text& label = AddWords(row, "Label", std::string(name), Look::SmallSize);
    label.Rect().Place(Anchor::Left, {0, 0}, {258, 40});
    label.Style.Alignment = TextAlignment::Left;
    AddLine(row, "Line", Inside).Rect().Place(Anchor::Lower, {0, -2}, {Inside, 4});
    return row;
}

void UIMapObjectDataEditor::AddValue(std::string_view name, std::int32_t& value, const char*)
{
    TextField& field = AddTextField(AddRow(name), "Value", "");
    field.Rect().Place(Anchor::Right, {0, 0}, {120, 80});
    field.WholeNumbersOnly = true;
    field.SetQuietly(std::to_string(value));
    field.OnEnded
        .Subscribe([this, name, &field, &value](const std::string& text) {
            // The whole text must be a number that fits: "12a" stops early, 3000000000 is out of
            // range and empty text is invalid, and in these cases the field shows the stored value
            // again.
            std::int32_t number = 0;
            const char* end = text.data() + text.size();
            const auto read = std::from_chars(text.data(), end, number);
            if (read.ec == std::errc() && read.ptr == end)
                Write(name, value, number);
            else if (_object)
                field.SetQuietly(std::to_string(value));
        })
        .AddTo(field);
}

void UIMapObjectDataEditor::AddValue(std::string_view name, std::string& value, const char* hint)
{
    TextField& field = AddTextField(AddRow(name), "Value", hint);
    field.Rect().Place(Anchor::Right, {0, 0}, {300, 80});
    field.SetQuietly(value);
    field.OnEnded.Subscribe([this, name, &value](const std::string& text) { Write(name, value, text); }).AddTo(field);
}

void UIMapObjectDataEditor::AddValue(std::string_view name, bool& value, const char*)
{
    UICheckboxButton& box = AddCheckbox(AddRow(name), "Value", value,
                                        [this, name, &value](bool isChecked) { Write(name, value, isChecked); });
    // AddRow has already put the name at the left.
    box.Object().Find("Text")->SetActive(false);
    box.Rect().Place(Anchor::Right, {0, 0}, {58, 80});
}

void UIMapObjectDataEditor::AddChoice(std::string_view name, const std::vector<std::string>& labels, int chosen,
                                      std::function<void(int)> onChosen)
{
    Dropdown& dropdown = AddDropdown(AddRow(name), "Value", labels);
    dropdown.Rect().Place(Anchor::Right, {0, 0}, {220, 80});
    // Set before the subscription below, so that filling the form writes nothing.
    dropdown.SetQuietly(chosen);
    dropdown.OnChanged.Subscribe(std::move(onChosen));
}
} // namespace QvEd
