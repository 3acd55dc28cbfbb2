#include "menus/items/UIPlayerInventory.h"

#include "cards/deals/SellWindow.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/lists/ItemGrid.h"
#include "look/tabs/TabFace.h"
#include "menus/items/ClearPlace.h"
#include "menus/items/UIItemBadgeGridPanel.h"
#include "profile/ProfileNotifications.h"

using Data::ItemCategoryType;

namespace
{
constexpr float TabWidth = Look::Thumb;
constexpr float TabPitch = 90;
} // namespace

void UIPlayerInventory::Inject(Container& services)
{
    _profile = &services.Get<ILocalProfile>();
    _factory.emplace(services.Get<Data::QvDataLibrary>());
    auto& changes = services.Get<ProfileNotifications>();
    for (Event<>* change : {&changes.OnSlugInventoryChanged, &changes.OnBuildingInventoryChanged,
                            &changes.OnGorvaldInventoryChanged, &changes.OnAbilityInventoryChanged})
        change->Subscribe([this] { Refresh(); }).AddTo(*this);
    Items->List = [this](const ItemFilter& filter) { return filter.Apply(_owned, _profile->PlayerLevel()); };
    Items->AddToCell = [this](SceneObject& cell, const Item& item) {
        AddToCell(cell, item, [this, item] { Choose(item); });
    };
    Items->OnChosenHidden.Subscribe([this](const Item& next) { Choose(next); });
    for (const KindTab& tab : KindTabs)
        tab.Tab->OnPress.Subscribe([this, kind = tab.Kind] { ShowKind(kind); });
    SellButton->OnPress.Subscribe([this] { ShowSellWindow(Object(), Items->Chosen()); });
}

void UIPlayerInventory::ShowKind(ItemCategoryType kind)
{
    _kind = kind;
    for (const KindTab& tab : KindTabs)
        TabFace::Show(tab.Tab, tab.Kind == kind);
    Items->Grid->ScrollToTop();
    Items->Grid->CellSize = CellSizeOf(kind);
    Refresh();
}

void UIPlayerInventory::Refresh()
{
    _owned = _kind == ItemCategoryType::GorvaldAbility ? AllAbilities() : _profile->Inventory.AllItems(_kind);
    Items->Refresh();
    SellButton->Object().SetActive(MaySellChosen());
}

// Abilities go with their Gorvald.
bool UIPlayerInventory::MaySellChosen() const
{
    return Items->Chosen() && _kind != ItemCategoryType::GorvaldAbility &&
           _profile->CanFightWithout({Items->Chosen()->ItemDef});
}

// They belong to their Gorvalds.
std::vector<UIPlayerInventory::Item> UIPlayerInventory::AllAbilities() const
{
    std::vector<Item> abilities;
    for (const auto& gorvald : _profile->Inventory.AllGorvalds())
        for (const std::string& id : gorvald->EquippedAbilityIds)
            if (auto ability = _factory->TryCreateAbilityItemForGorvald(*gorvald, id))
                abilities.push_back(std::move(ability));
    return abilities;
}

void UIPlayerInventory::Choose(const Item& item)
{
    Items->Choose(item);
    ClearPlace(*ChosenParent);
    SellButton->Object().SetActive(MaySellChosen());
    if (!item)
        return;
    AddChosen(*ChosenParent, *item);
    SellButton->Content->GetBelow<Text>(true)->Set("Sell +" +
                                                   std::to_string(DetermineSellPrice(item->ItemDef.ItemRarity)));
}

UIPlayerInventory& AddPlayerInventory(SceneObject& screen, const std::vector<ItemCategoryType>& kinds,
                                      Vector2 (*cellSizeOf)(ItemCategoryType), float chosenWidth)
{
    constexpr const char* signs[] = {"Pictures/hud/kind_slug", "Pictures/hud/kind_gorvald", "Pictures/hud/kind_ability",
                                     "Pictures/hud/kind_building"};
    auto& inventory = screen.Add<UIPlayerInventory>();
    for (const ItemCategoryType kind : kinds) {
        SceneObject& plate = AddPanel(screen, Data::EnumNameItemCategoryType(kind), {}, Sheet::Dark);
        const float left = TabPitch * static_cast<float>(inventory.KindTabs.size());
        plate.Rect()->Place(Anchor::UpperLeft, {left, 0}, {TabWidth, Look::Thumb});
        Button& tab = AddTab(plate, "Tab", {"", signs[static_cast<int>(kind)]});
        tab.Rect().Fill(0, 0, 2, 0);
        tab.Object().Find("Chosen")->Rect()->Fill();
        inventory.KindTabs.push_back({kind, &tab});
    }
    const float right = chosenWidth + Look::Gap;
    UIItemGridRibbon& ribbon = AddUIItemGridRibbon(screen);
    ribbon.Rect().Place(Anchor::UpperRight, {-right, 0}, {UIItemGridRibbon::Width, Look::Thumb});
    inventory.Items = &AddUIItemBadgeGridPanel(screen, ribbon, cellSizeOf(kinds.front()));
    inventory.CellSizeOf = cellSizeOf;
    inventory.Items->Rect().Fill(0, right, 0, Look::Thumb + Look::Gap);
    return inventory;
}
