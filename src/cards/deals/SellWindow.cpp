#include "cards/deals/SellWindow.h"

#include "cards/ItemSummary.h"
#include "cards/UIItemBadge.h"
#include "cards/deals/DealWindow.h"
#include "engine/container/Container.h"
#include "engine/ui/Text.h"
#include "profile/LoadoutManager.h"

using Data::ItemRarityType;

int DetermineSellPrice(ItemRarityType rarity)
{
    switch (rarity) {
    case ItemRarityType::Normal:
        return 50;
    case ItemRarityType::Uncommon:
        return 100;
    case ItemRarityType::Elite:
        return 300;
    case ItemRarityType::Legendary:
        return 600;
    default:
        return 0;
    }
}

void ShowSellWindow(const SceneObject& near, std::shared_ptr<IItemInstance> item)
{
    auto& profile = near.Services().Get<ProfileInterface>();
    const int price = DetermineSellPrice(item->ItemDef.ItemRarity);
    ShowDealWindow(
        near, {"Sell", "Sell", Plate::Yellow, {"+" + std::to_string(price), "Pictures/hud/coin"}},
        [&](SceneObject& content) {
            AddItemSummary(content, item);
            if (!near.Services().Get<LoadoutManager>().IsInCurrentLoadout(*item))
                return;
            Text& warning = AddWords(content, "InTeam", "It is in your team.", Look::TextSize, Look::Worse);
            warning.Style.Alignment = TextAlignment::Left;
            warning.Rect().Place(Anchor::LowerLeft, {UIItemBadge::SizeOf(item->ItemDef.ItemCategory).X + 32, -10},
                                 {300, 34});
        },
        [&profile, item, price] { return profile.SellItem(item->ItemDef, price); });
}
