#pragma once
#include "items/definitions/ItemAttributeInstance.h"
#include "sim/kinds/BattleItem.h"

namespace Data
{
struct ItemInstanceDataT;
}

// What an item is, and what it rolled.
struct ItemInstanceDefinition {
    Data::ItemCategoryType ItemCategory{};
    Data::ItemRarityType ItemRarity = Data::ItemRarityType::Normal;
    std::int32_t ItemLevel = 1;
    std::string ResourceId; // of the design record
    std::string InstanceId; // of this very item
    std::vector<ItemAffixInstance> Affixes;
    std::vector<std::string> ChildrenIds; // a Gorvald's abilities by resource id, a building's slugs by instance id

    // As the design record says.
    std::string ItemName;
    std::string Descrip;
    std::int32_t EnergyCost = 0;

    // The level that its stats have: rare items are better than their level.
    int EffectiveLevel() const;
    // Attributes of the same type, stat and target are one, with the sum of their values and the best quality.
    ItemAttributes CombinedAttributes() const;

    Data::ItemInstanceDataT ToItemInstanceData() const;
    QvSim::BattleItem ToBattleItem() const;
};
