#include "data/items/ItemDropTable.h"

#include "data/items/WeightedRandomBag.h"

#include <algorithm>

void ItemDropTable::Add(ItemDropRate rate)
{
    _rates[rate.ItemCategory].push_back(std::move(rate));
}

const std::vector<ItemDropRate>& ItemDropTable::GetDropTableItemsForCategory(Data::ItemCategoryType category) const
{
    static const std::vector<ItemDropRate> none;
    const auto rates = _rates.find(category);
    return rates == _rates.end() ? none : rates->second;
}

const ItemDropRate* ItemDropTable::TryGet(Data::ItemCategoryType category, std::string_view itemId) const
{
    const std::vector<ItemDropRate>& rates = GetDropTableItemsForCategory(category);
    const auto rate = std::ranges::find(rates, itemId, &ItemDropRate::ItemId);
    return rate == rates.end() ? nullptr : &*rate;
}

std::optional<std::string> ItemDropTable::TryGetRandomResId(Data::ItemCategoryType category, int itemLevel,
                                                            const std::vector<std::string>& others) const
{
    WeightedRandomBag<const ItemDropRate*> bag;
    for (const ItemDropRate& rate : GetDropTableItemsForCategory(category))
        if (rate.MinItemLevel <= itemLevel && std::ranges::find(others, rate.ItemId) == others.end())
            bag.AddEntry(&rate, rate.ChanceWeight);
    const ItemDropRate* drawn = bag.GetRandom();
    return drawn ? std::optional(drawn->ItemId) : std::nullopt;
}
