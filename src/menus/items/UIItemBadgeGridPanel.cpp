#include "menus/items/UIItemBadgeGridPanel.h"

#include "cards/ItemTile.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/lists/ItemGrid.h"

void UIItemBadgeGridPanel::Awake()
{
    Ribbon->OnSettingChanged
        .Subscribe([this] {
            Grid->ScrollToTop();
            _shown.clear();
            Refresh();
        })
        .AddTo(*this);
}

void UIItemBadgeGridPanel::Refresh()
{
    const ItemList before = std::exchange(_shown, List(Ribbon->Filter));
    const auto isShown = [this](const Item& item) { return std::ranges::find(_shown, item) != _shown.end(); };
    Nothing->Object().SetActive(_shown.empty());
    if (_shown.empty())
        Nothing->Set(List({}).empty() ? "Nothing here yet" : "Nothing fits this filter");
    Grid->Show(static_cast<int>(_shown.size()), [this](SceneObject& cell, int index) {
        const Item& item = _shown[static_cast<std::size_t>(index)];
        AddToCell(cell, item);
        cell.GetBelow<ItemTile>(true)->SetChosen(item == _chosen);
    });
    if (_shown.empty() ? _chosen != nullptr : !isShown(_chosen)) {
        const auto next = std::find_if(std::ranges::find(before, _chosen), before.end(), isShown);
        OnChosenHidden.Publish(next != before.end() ? *next : _shown.empty() ? Item() : _shown.front());
    }
}

void UIItemBadgeGridPanel::Repaint()
{
    Grid->Refill();
}

void UIItemBadgeGridPanel::Choose(Item item)
{
    MarkChosen(false);
    _chosen = std::move(item);
    MarkChosen(true);
}

void UIItemBadgeGridPanel::ShowChosen()
{
    if (const auto place = std::ranges::find(_shown, _chosen); place != _shown.end())
        Grid->ScrollTo(static_cast<int>(place - _shown.begin()));
}

void UIItemBadgeGridPanel::MarkChosen(bool isChosen)
{
    const auto place = std::ranges::find(_shown, _chosen);
    if (place == _shown.end())
        return;
    if (SceneObject* cell = Grid->CellAt(static_cast<int>(place - _shown.begin())))
        cell->GetBelow<ItemTile>(true)->SetChosen(isChosen);
}

UIItemBadgeGridPanel& AddUIItemBadgeGridPanel(SceneObject& parent, UIItemGridRibbon& ribbon, Vector2 cellSize)
{
    return AddItemsTo(AddPanel(parent, "Items", {}, Sheet::Dusk), ribbon, cellSize);
}

UIItemBadgeGridPanel& AddItemsTo(SceneObject& panel, UIItemGridRibbon& ribbon, Vector2 cellSize)
{
    ItemGrid& grid = AddItemGrid(panel, "Grid", cellSize);
    grid.Rect().Fill(10, 10, 14, 10); // a ring around the first one shows whole
    Text& nothing = AddWords(panel, "Nothing", "Nothing here yet", Look::TextSize, Look::QuietInk);
    nothing.Rect().Fill(24);
    return panel.AddWith<UIItemBadgeGridPanel>([&](UIItemBadgeGridPanel& made) {
        made.Ribbon = &ribbon;
        made.Grid = &grid;
        made.Nothing = &nothing;
    });
}
