#include "items/definitions/ItemDefinitionFactory.h"

#include "base/Log.h"
#include "base/Random.h"
#include "schema/design_generated.h"
#include "schema/items_forms.h"

using Data::ItemCategoryType;

namespace
{
template <class Record, class Cost>
void Describe(ItemInstanceDefinition& item, const Data::DataGroup<Record>& group, Cost (Record::*cost)() const)
{
    const Data::Record<Record> record = group.TryGet(item.ResourceId);
    if (!record)
        return;
    item.ItemName = Data::Text(record->Name());
    item.Descrip = Data::Text(record->Descrip());
    item.EnergyCost = ((*record).*cost)();
}

// None when the table has no such affix any more.
std::optional<ItemAffixInstance>
TryCreateAffixInstance(const AffixTable& table, const Data::ItemAffixInstanceDataT& stored, ItemCategoryType category)
{
    const ItemAffixRecipe* recipe = table.TryGet(category, stored.AffixId.value_or(""));
    if (!recipe)
        return std::nullopt;
    ItemAffixInstance affix{recipe->AffixId, recipe->NameType, {}};
    const std::vector<std::uint8_t> qualities = stored.AttribQLevels.value_or(std::vector<std::uint8_t>());
    for (const ItemAttributeRange& range : recipe->Attributes) {
        const std::size_t place = affix.Attributes.size();
        const int quality = place < qualities.size() ? qualities[place] : range.NumQualityLevels / 2;
        affix.Attributes.push_back(ItemAttributeInstance::Roll(range, quality));
    }
    return affix;
}
} // namespace

ItemInstanceDefinition ItemDefinitionFactory::CreateNewItemDefInstance(ItemCategoryType category,
                                                                       Data::ItemRarityType rarity, int itemLevel,
                                                                       std::string resourceId,
                                                                       std::vector<ItemAffixInstance> affixes,
                                                                       std::vector<std::string> childrenIds) const
{
    return CreateExistingItemDefInstance(category, rarity, itemLevel, std::move(resourceId), NewId(),
                                         std::move(affixes), std::move(childrenIds));
}

ItemInstanceDefinition ItemDefinitionFactory::CreateExistingItemDefInstance(
    ItemCategoryType category, Data::ItemRarityType rarity, int itemLevel, std::string resourceId,
    std::string instanceId, std::vector<ItemAffixInstance> affixes, std::vector<std::string> childrenIds) const
{
    ItemInstanceDefinition item{.ItemCategory = category,
                                .ItemRarity = rarity,
                                .ItemLevel = itemLevel,
                                .ResourceId = std::move(resourceId),
                                .InstanceId = std::move(instanceId),
                                .Affixes = std::move(affixes),
                                .ChildrenIds = std::move(childrenIds)};
    Describe(item);
    return item;
}

ItemInstanceDefinition
ItemDefinitionFactory::CreateItemDefInstanceFromSerialized(const Data::ItemInstanceDataT& stored) const
{
    std::vector<ItemAffixInstance> affixes;
    if (stored.Affixes)
        for (const Data::ItemAffixInstanceDataT& affix : *stored.Affixes) {
            if (auto rolled = TryCreateAffixInstance(_library.AffixTable, affix, stored.Category))
                affixes.push_back(std::move(*rolled));
            else
                Log::Warning("Failed to create affix instance from serialized data: " + affix.AffixId.value_or(""));
        }
    return CreateExistingItemDefInstance(stored.Category, stored.Rarity, stored.Level, stored.ResId.value_or(""),
                                         stored.InstanceId.value_or(""), std::move(affixes),
                                         stored.ChildrenIds.value_or(std::vector<std::string>()));
}

void ItemDefinitionFactory::Describe(ItemInstanceDefinition& item) const
{
    switch (item.ItemCategory) {
    case ItemCategoryType::Unit:
        return ::Describe(item, _library.SlugAgents, &Data::UnitAgentData::UnitCost);
    case ItemCategoryType::Gorvald:
        return ::Describe(item, _library.Gorvalds, &Data::GorvaldData::Cost);
    case ItemCategoryType::GorvaldAbility:
        return ::Describe(item, _library.GorvaldAbilities, &Data::GorvaldAbilityData::Cost);
    case ItemCategoryType::Building:
        return ::Describe(item, _library.DefenseTowers, &Data::DefenseTowerData::TowerCost);
    }
}
