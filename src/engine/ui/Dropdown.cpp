#include "engine/ui/Dropdown.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/ui/Build.h"
#include "engine/ui/Button.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plate.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/SubCanvas.h"
#include "engine/ui/Text.h"

namespace
{
constexpr int AboveEverything = 10000;
constexpr float MostShown = 6;
constexpr float RowHeight = 48;
constexpr float Margin = 8;
} // namespace

void Dropdown::Clear()
{
    _labels.clear();
    SetQuietly(0);
}

void Dropdown::Add(std::string label)
{
    _labels.push_back(std::move(label));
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
    return std::clamp(index, 0, std::max(0, static_cast<int>(_labels.size()) - 1));
}

void Dropdown::Show()
{
    if (Shown)
        Shown->Set(Label());
}

void Dropdown::Open()
{
    if (IsOpen() || _labels.empty())
        return;
    const float shown = std::min(MostShown, static_cast<float>(_labels.size()));
    const Vector2 size{Rect().Size().X, shown * RowHeight + 2 * Margin};
    SceneObject& list = Object().AddChild("List");
    list.Rect()
        ->SetPivot(Anchor::UpperLeft)
        .SetAnchor(Anchor::LowerLeft)
        .SetAnchoredPosition({0, -4})
        .SetSizeDelta(size);
    list.Add<SubCanvas>().SortingOrder = AboveEverything;
    _list = list;

    // A press anywhere else closes it.
    Button& outside = AddButton(list, "Outside", nullptr, "", [this] { Close(); });
    outside.Face->Face = Colors::Clear;
    outside.Rect().SetSizeDelta({20000, 20000});
    Plate& panel = AddPanel(list, "Panel");
    panel.Rect().Fill();
    panel.Face = Look::Field;
    ScrollArea& scroll = AddScrollArea(list, "Choices");
    scroll.Rect().Fill(Margin);
    scroll.Content->Get<ColumnLayout>()->Spacing = 0;
    for (int i = 0; i < static_cast<int>(_labels.size()); i++) {
        Button& choice = AddButton(*scroll.Content, _labels[i], [this, i] {
            Close();
            Set(i);
        });
        choice.Rect().SetSizeDelta({size.X - 2 * Margin, RowHeight});
        choice.Face->Depth = 0;
        choice.Face->Face = i == Get() ? Look::Accent : Look::Field;
    }
}

void Dropdown::Close()
{
    if (_list)
        _list->Destroy();
}
