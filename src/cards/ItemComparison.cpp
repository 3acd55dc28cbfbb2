#include "cards/ItemComparison.h"

#include "cards/ItemWords.h"
#include "cards/stats/StatReading.h"

#include <set>

namespace
{
std::set<std::string> BonusesBeyondStats(const ItemInstanceDefinition& item)
{
    std::set<std::string> bonuses;
    for (const ItemAttributeInstance& attribute : item.CombinedAttributes())
        if (attribute.Target != Data::ItemAttributeTarget::Self || attribute.Stat == Data::StatType::MagicFind)
            bonuses.insert(ItemWords::Describe(attribute, item.ItemCategory));
    return bonuses;
}
} // namespace

ItemComparison::ItemComparison(const IItemInstance& item, const IItemInstance& other)
    : HasOtherBonuses(BonusesBeyondStats(item.ItemDef) != BonusesBeyondStats(other.ItemDef))
{
    for (const Data::StatType stat : Data::EnumValuesStatType())
        if (const int difference = StatHelper::Compare(item.ReadOnlySelfStats(), other.ReadOnlySelfStats(), stat))
            (difference > 0 ? Better : Worse).emplace_back(StatHelper::NameOf(stat));
}
