/*
 * Holds labels and the index of the chosen one, and opens a list of them beside the button. Open
 * builds the list as a child, and LateUpdate places it again while it exists. A press on a choice
 * closes the list and sets the value; a press outside only closes it. Whether it is open is read
 * from the handle alone.
 */
#include "look/widgets/Dropdown.h"

#include "engine/container/Container.h"
#include "engine/input/Screen.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/SubCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"

namespace
{
constexpr int AboveEverything = 10000;
constexpr float MostShown = 5.5f; // the cut one tells that there are more
constexpr float RowHeight = 72;
constexpr float Margin = 12;
constexpr float Gap = 4; // between the button and its list
} // namespace

void Dropdown::Clear()
{
    _labels.clear();
    SetQuietly(0);
}

void Dropdown::Add(std::string label)
{
    _labels.push_back(std::move(label));
    // An empty dropdown shows no label for index 0, so the first one added must appear at once.
    Show();
}

void Dropdown::Add(const std::vector<std::string>& labels)
{
    _labels.insert(_labels.end(), labels.begin(), labels.end());
    Show();
}

std::string Dropdown::Label() const
{
    return _labels.empty() ? "" : _labels[Get()];
}

int Dropdown::Allowed(int index) const
{
    // With three labels, 7 becomes 2 and -1 becomes 0. The inner max keeps the upper bound at 0
    // when there are none, as clamp needs ordered bounds.
    return std::clamp(index, 0, std::max(0, static_cast<int>(_labels.size()) - 1));
}

void Dropdown::Show()
{
    if (Shown)
        Shown->Set(Label());
}

// Below the button, or above it where there is more room; never off the screen.
void Dropdown::PlaceList(UIRect& list) const
{
    const Rectangle safe = Object().Services().Get<Screen>().SafeArea(), area = Rect().Area();
    const float unit = Object().Scale().Y; // in pixels
    // World distances are divided by the scale to compare them with RowHeight and the other local
    // sizes.
    const float below = (Object().ToWorld().Point(area.Lower()).Y - safe.Y) / unit - Gap;
    const float above = (safe.Top() - Object().ToWorld().Point(area.Upper()).Y) / unit - Gap;
    // Three labels want 3 * 72 + 24 = 240; from six on it stays at 5.5 * 72 + 24 = 420.
    const float wanted = std::min(MostShown, static_cast<float>(_labels.size())) * RowHeight + 2 * Margin;
    // With 420 wanted, 300 below and 400 above, it opens upwards; with only 200 above, it stays
    // below and is cut to 300.
    const bool opensUpwards = below < wanted && above > below;
    const Vector2 size{area.Width, std::clamp(opensUpwards ? above : below, RowHeight, wanted)};
    if (opensUpwards)
        list.SetPivot(Anchor::LowerLeft).SetAnchor(Anchor::UpperLeft).SetAnchoredPosition({0, Gap});
    else
        list.SetPivot(Anchor::UpperLeft).SetAnchor(Anchor::LowerLeft).SetAnchoredPosition({0, -Gap});
    list.SetSizeDelta(size);
}

void Dropdown::LateUpdate()
{
    if (_list)
        PlaceList(*_list->Rect());
}

void Dropdown::Open()
{
    if (IsOpen() || _labels.empty())
        return;
    SceneObject& list = Object().AddChild("List");
    PlaceList(*list.Rect());
    list.Add<SubCanvas>().SortingOrder = AboveEverything;
    _list = list;

    // A press anywhere else closes it.
    SceneObject& outside = list.AddChild("Outside");
    outside.Rect()->SetSizeDelta({20000, 20000});
    // Unseen, but an image takes hits unless told otherwise.
    outside.Add<Image>().Tint = Colors::Clear;
    outside.Add<Button>().OnPress.Subscribe([this] {
        // Played on the dropdown, since the list is about to go.
        PlaySound(Object(), "back");
        Close();
    });
    AddPanel(list, "Panel", {}).Rect()->Fill();
    ScrollArea& scroll = AddScrollArea(list, "Choices");
    scroll.Rect().Fill(Margin);
    scroll.Content->Get<ColumnLayout>()->Spacing = 0;
    for (int i = 0; i < static_cast<int>(_labels.size()); i++)
        AddChoice(*scroll.Content, i);
}

void Dropdown::AddChoice(SceneObject& column, int index)
{
    SceneObject& choice = column.AddChild(_labels[index]);
    choice.Rect()->SetSizeDelta({Rect().Size().X - 2 * Margin, RowHeight});
    Image& face = choice.Add<Image>();
    face.Tint = index == Get() ? Look::Gold : Colors::Clear;
    face.Radius = 14;
    AddWords(choice, "Text", _labels[index], Look::ButtonSize).Rect().Fill(12, 12, 0, 0);
    choice.Add<Button>().OnPress.Subscribe([this, index] {
        PlaySound(Object(), "click");
        // Closed before the value is set, so that whatever answers the change comes after.
        Close();
        Set(index);
    });
}

void Dropdown::Close()
{
    if (_list)
        _list->Destroy();
}
