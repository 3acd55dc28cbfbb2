/*
 * Gathers the items and currency of a reward and appends them to a response, creating its optional
 * lists on first use, so several drops can share one response.
 */
#include "items/rewards/LootDrop.h"

namespace
{
template <class T>
std::vector<T>& ListOf(std::optional<std::vector<T>>& list)
{
    return list ? *list : list.emplace();
}
} // namespace

void LootDrop::AddItems(const std::vector<ItemInstanceDefinition>& items, int standardCurrency)
{
    Items.insert(Items.end(), items.begin(), items.end());
    StandardCurrency += standardCurrency;
}

void LootDrop::AddToResponse(Profile::XResponseT& response) const
{
    auto& received = ListOf(response.ItemsReceived);
    // Grows in step with the received items, one empty entry for each.
    auto& steps = ListOf(response.TutorialRewardQueueIncremented);
    for (const ItemInstanceDefinition& item : Items) {
        received.push_back(item.ToItemInstanceData());
        steps.emplace_back();
    }
    if (StandardCurrency > 0)
        ListOf(response.CurrencyBasicReceived).push_back({StandardCurrency});
}
