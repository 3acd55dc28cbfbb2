#include "items/definitions/ItemInstanceDefinition.h"

#include "schema/items_forms.h"

#include <algorithm>

using Data::ItemRarityType;

int ItemInstanceDefinition::EffectiveLevel() const
{
    switch (ItemRarity) {
    case ItemRarityType::Normal:
        return ItemLevel;
    case ItemRarityType::Uncommon:
        return ItemLevel + 1;
    case ItemRarityType::Elite:
    case ItemRarityType::Legendary:
        return ItemLevel + 2;
    default:
        return 0;
    }
}

ItemAttributes ItemInstanceDefinition::CombinedAttributes() const
{
    ItemAttributes combined;
    for (const ItemAffixInstance& affix : Affixes)
        for (const ItemAttributeInstance& attribute : affix.Attributes) {
            const auto same = std::ranges::find_if(combined, [&](const ItemAttributeInstance& other) {
                return other.Attribute == attribute.Attribute && other.Stat == attribute.Stat &&
                       other.Target == attribute.Target;
            });
            if (same == combined.end()) {
                combined.push_back(attribute);
            } else {
                same->Value += attribute.Value;
                same->QLevel = std::max(same->QLevel, attribute.QLevel);
            }
        }
    return combined;
}

Data::ItemInstanceDataT ItemInstanceDefinition::ToItemInstanceData() const
{
    Data::ItemInstanceDataT data{.Category = ItemCategory,
                                 .Rarity = ItemRarity,
                                 .Level = ItemLevel,
                                 .ResId = ResourceId,
                                 .InstanceId = InstanceId,
                                 .Affixes = std::vector<Data::ItemAffixInstanceDataT>(),
                                 .ChildrenIds = ChildrenIds};
    for (const ItemAffixInstance& affix : Affixes) {
        Data::ItemAffixInstanceDataT& stored = data.Affixes->emplace_back();
        stored.AffixId = affix.AffixId;
        stored.AttribQLevels.emplace();
        for (const ItemAttributeInstance& attribute : affix.Attributes)
            stored.AttribQLevels->push_back(static_cast<std::uint8_t>(attribute.QLevel));
    }
    return data;
}

QvSim::BattleItem ItemInstanceDefinition::ToBattleItem() const
{
    QvSim::BattleItem item{ResourceId, ItemLevel, ItemRarity};
    for (const ItemAffixInstance& affix : Affixes) {
        std::vector<std::int32_t>& qualities = item.Affixes.emplace_back(affix.AffixId).Qualities;
        for (const ItemAttributeInstance& attribute : affix.Attributes)
            qualities.push_back(attribute.QLevel);
    }
    return item;
}
