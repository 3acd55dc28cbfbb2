#include "cards/UIItemBadge.h"
#include "cards/UIItemCard.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "look/Build.h"
#include "menus/items/LoadoutItemCards.h"
#include "menus/items/UIPlayerInventory.h"

using Data::ItemCategoryType;

namespace
{
constexpr Vector2 AroundBadge{16, 36};
constexpr float CardWidth = 404;
constexpr float SellHeight = 96;
} // namespace

UIPlayerInventory& AddPlayerHomeInventory(SceneObject& place)
{
    SceneObject& made = place.AddChild("Inventory", [](SceneObject& screen) {
        screen.Rect()->Fill();
        UIPlayerInventory& inventory = AddPlayerInventory(
            screen, {ItemCategoryType::Gorvald, ItemCategoryType::Unit, ItemCategoryType::Building},
            [](ItemCategoryType kind) { return UIItemBadge::SizeOf(kind) + AroundBadge; }, CardWidth);
        inventory.AddToCell = [](SceneObject& cell, const auto& item, std::function<void()> onPressed) {
            UIItemBadge& badge = AddUIItemBadge(cell, "Badge", item, {.PressingBadgeOpensCard = false});
            badge.OnPressedBadge.Subscribe([onPressed](const UIItemBadge&) { onPressed(); });
            if (cell.Services().Get<LoadoutManager>().IsInCurrentLoadout(*item))
                AddTeamMark(badge.Object());
        };
        inventory.AddChosen = [](SceneObject& card, const IItemInstance& item) {
            AddUIItemCard(card, item).Rect()->Fill();
        };

        SceneObject& column = screen.AddChild("Chosen");
        column.Rect()->SetAnchors({1, 0}, {1, 1}).SetPivot(Anchor::Right).SetSizeDelta({CardWidth, 0});
        inventory.ChosenParent = &column.AddChild("Place");
        inventory.ChosenParent->Rect()->Fill(0, 0, SellHeight + Look::Gap, 0);
        AddButton(column, "List", Plate::Paper, {"", "Pictures/hud/list"},
                  [&inventory] { RaiseItemList(inventory.Object(), inventory.Kind()); })
            .Rect()
            .Place(Anchor::LowerLeft, {}, {SellHeight, SellHeight});
        inventory.SellButton = &AddButton(column, "Sell", Plate::Yellow, {"Sell", "Pictures/hud/coin"});
        inventory.SellButton->Rect().Place(Anchor::LowerRight, {}, {CardWidth - SellHeight - Look::Gap, SellHeight});
    });
    return *made.Get<UIPlayerInventory>();
}
