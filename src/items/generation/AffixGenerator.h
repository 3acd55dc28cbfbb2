#pragma once
#include "items/definitions/ItemAttributeInstance.h"

class AffixTable;

// Rolls affixes from the shared sequence of SimulationLCG, so that devices that seed it alike roll the same.
class AffixGenerator
{
public:
    static constexpr int MostAffixes = 4; // on one item

    explicit AffixGenerator(const AffixTable& table) : _table(table) {}

    // Without a number, as many as the rarity brings. Fewer if the table has no more that fit the item.
    std::vector<ItemAffixInstance> GenerateRandomAffixInstances(Data::ItemCategoryType category,
                                                                Data::ItemRarityType rarity, int itemLevel,
                                                                int numberOfAffixes = 0) const;

private:
    const AffixTable& _table;
};
