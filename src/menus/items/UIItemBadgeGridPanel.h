#pragma once
#include "menus/items/UIItemGridRibbon.h"

class ItemGrid;
class Text;

// A list of items as its ribbon says, of which one is chosen.
class UIItemBadgeGridPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    using Item = std::shared_ptr<IItemInstance>;

    UIItemGridRibbon* Ribbon = nullptr; // set by the template, like what follows
    ItemGrid* Grid = nullptr;
    Text* Nothing = nullptr; // says why the list is empty

    std::function<ItemList(const ItemFilter& filter)> List;             // what there is to show
    std::function<void(SceneObject& cell, const Item& item)> AddToCell; // something with an ItemTile

    // The chosen one is not on the list any more; tells which one has come in its place, or else the first, if any.
    Event<const Item&> OnChosenHidden;

    const ItemList& Shown() const { return _shown; }
    const Item& Chosen() const { return _chosen; }
    void Choose(Item item); // a golden ring marks it
    void ShowChosen();      // scrolls to it
    void Refresh();         // lists anew
    void Repaint();         // shows the same list anew

    void Awake() override;

private:
    void MarkChosen(bool isChosen);

    ItemList _shown;
    Item _chosen;
};

UIItemBadgeGridPanel& AddUIItemBadgeGridPanel(SceneObject& parent, UIItemGridRibbon& ribbon, Vector2 cellSize);
// The same on a panel that is there, which may hold the ribbon, too.
UIItemBadgeGridPanel& AddItemsTo(SceneObject& panel, UIItemGridRibbon& ribbon, Vector2 cellSize);
