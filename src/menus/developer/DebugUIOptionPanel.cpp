#include "menus/developer/DebugUIOptionPanel.h"

#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/layout/UIFlexibleColumnLayoutGroup.h"
#include "look/widgets/Dropdown.h"
#include "look/widgets/UICheckboxButton.h"

namespace
{
constexpr float Gap = 5; // five rows fit a phone
}

void DebugUIProceduralOptionsContainer::SetColumns(int numColumns)
{
    Layout->Columns = numColumns;
    FitRows();
}

// The group itself tells the panel's column no height.
void DebugUIProceduralOptionsContainer::FitRows()
{
    const int count = static_cast<int>(ButtonContainer->Object().Children().size());
    const int rows = (count + Layout->Columns - 1) / Layout->Columns;
    FixSize(*Layout, -1, float(rows) * (RowHeight + Gap) - Gap);
}

Button& DebugUIProceduralOptionsContainer::AddButton(const std::string& text, std::function<void()> action)
{
    return Added(::AddButton(ButtonContainer->Object(), text, Plate::Blue, text, std::move(action)));
}

UICheckboxButton& DebugUIProceduralOptionsContainer::AddToggle(const std::string& text, bool initialValue,
                                                               std::function<void(bool)> action)
{
    return Added(AddCheckbox(ButtonContainer->Object(), text, initialValue, std::move(action), Look::Paper));
}

Dropdown& DebugUIProceduralOptionsContainer::AddChoice(const std::string& text)
{
    SceneObject& cell = ButtonContainer->Object().AddChild(text);
    cell.Rect()->SetHeight(RowHeight);
    Text& label = AddWords(cell, "Label", text, Look::SmallSize, Look::QuietPaper);
    label.Style.Alignment = TextAlignment::Left;
    label.Rect().SetAnchors({0, 0}, {0.3f, 1}).SetAnchoredPosition({4, 0}).SetSizeDelta({-12, 0});
    Dropdown& choice = AddDropdown(cell, "Choice", {});
    choice.Rect().SetAnchors({0.3f, 0}, {1, 1}).SetAnchoredPosition({}).SetSizeDelta({});
    FitRows();
    return choice;
}

Text& DebugUIProceduralOptionsContainer::AddSectionTextDivider(const std::string& text)
{
    return Added(AddWords(ButtonContainer->Object(), text, text, Look::ButtonSize, Look::Gold));
}

DebugUIOptionPanel& AddDebugUIOptionPanel(SceneObject& parent, const std::string& name)
{
    SceneObject& object = parent.AddChild(name, [](SceneObject& made) {
        made.Rect()->Fill();
        ScrollArea& area = AddScrollArea(made, "Scroll");
        area.Rect().Fill();
        area.Content->Rect()->SetAnchors({0, 1}, {1, 1}).SetPivot(Anchor::UpperLeft).SetSizeDelta({0, 100});
        area.Content->Get<FitContent>()->Width = false;
        area.Content->Get<ColumnLayout>()->Stretch = true;
        made.Add<DebugUIOptionPanel>().Root = area.Content->Rect();
    });
    return *object.Get<DebugUIOptionPanel>();
}

DebugUIProceduralOptionsContainer& AddDebugUIProceduralOptionsContainer(DebugUIOptionPanel& panel)
{
    SceneObject& object = panel.Object().AddChild("Options", [](SceneObject& made) {
        auto& container = made.Add<DebugUIProceduralOptionsContainer>();
        container.ButtonContainer = made.Rect();
        container.Layout = &made.Add<UIFlexibleColumnLayoutGroup>();
        container.Layout->HorizontalSpacing = container.Layout->VerticalSpacing = Gap;
    });
    panel.AddContainer(object);
    return *object.Get<DebugUIProceduralOptionsContainer>();
}
