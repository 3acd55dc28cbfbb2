#pragma once
#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "items/instances/ItemInstanceFactory.h"
#include "profile/LocalProfile.h"

class Button;
class UIItemBadgeGridPanel;

// What the player owns, one kind at a time: a list, beside it the chosen item, and a button that sells it.
class UIPlayerInventory final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    using Item = std::shared_ptr<IItemInstance>;
    struct KindTab {
        Data::ItemCategoryType Kind;
        Button* Tab;
    };

    std::vector<KindTab> KindTabs; // set by the template, like what follows
    UIItemBadgeGridPanel* Items = nullptr;
    SceneObject* ChosenParent = nullptr;
    Button* SellButton = nullptr;
    Vector2 (*CellSizeOf)(Data::ItemCategoryType kind) = nullptr;
    std::function<void(SceneObject& cell, const Item& item, std::function<void()> onPressed)> AddToCell;
    std::function<void(SceneObject& place, const IItemInstance& item)> AddChosen;

    Data::ItemCategoryType Kind() const { return _kind; }
    void ShowKind(Data::ItemCategoryType kind);
    void Choose(const Item& item); // or none

    void Inject(Container& services) override;
    void Start() override { ShowKind(_kind); }

private:
    void Refresh(); // when items come and go
    std::vector<Item> AllAbilities() const;
    bool MaySellChosen() const;

    ILocalProfile* _profile = nullptr;
    std::optional<ItemInstanceFactory> _factory;
    std::vector<Item> _owned; // of the kind that is shown
    Data::ItemCategoryType _kind = Data::ItemCategoryType::Unit;
};

// Tabs, ribbon and list, which leave room for the chosen item on the right: add that, then show a kind.
UIPlayerInventory& AddPlayerInventory(SceneObject& screen, const std::vector<Data::ItemCategoryType>& kinds,
                                      Vector2 (*cellSizeOf)(Data::ItemCategoryType), float chosenWidth);

// The inventory of the menu: badges, and the card of the chosen one. Fills the place that it is given.
UIPlayerInventory& AddPlayerHomeInventory(SceneObject& place);

// The same items as plain lines with their values in bars, for whoever owns many, in a window above everything else.
void RaiseItemList(const SceneObject& near, Data::ItemCategoryType kind);

// Of a level, against the player's: red above it, quiet far below.
Color GenerateColorFromLevelDiff(int playerLevel, int itemLevel);
