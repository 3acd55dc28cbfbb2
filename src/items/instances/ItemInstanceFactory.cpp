#include "items/instances/ItemInstanceFactory.h"

#include "base/Log.h"
#include "base/Text.h"
#include "schema/items_forms.h"

#include <stdexcept>

using Data::ItemCategoryType;

namespace
{
template <class Record>
Data::Record<Record> Find(const Data::DataGroup<Record>& group, const std::string& resourceId, std::string_view kind)
{
    Data::Record<Record> record = group.TryGet(resourceId);
    if (!record)
        Log::Error(Format("Failed to create {0} item: {1}", kind, resourceId));
    return record;
}
} // namespace

std::shared_ptr<IItemInstance> ItemInstanceFactory::TryCreateItem(ItemInstanceDefinition definition) const
{
    switch (definition.ItemCategory) {
    case ItemCategoryType::Unit:
        return TryCreateSlug(std::move(definition));
    case ItemCategoryType::Gorvald:
        return TryCreateGorvald(std::move(definition));
    case ItemCategoryType::GorvaldAbility:
        return TryCreateGorvaldAbility(std::move(definition));
    case ItemCategoryType::Building:
        return TryCreateBuilding(std::move(definition));
    }
    throw std::invalid_argument("Unhandled item category: " +
                                std::to_string(static_cast<int>(definition.ItemCategory)));
}

std::shared_ptr<SlugItemInstance> ItemInstanceFactory::TryCreateSlug(ItemInstanceDefinition definition) const
{
    const auto record = Find(_library.SlugAgents, definition.ResourceId, "unit");
    return record ? std::make_shared<SlugItemInstance>(std::move(definition), *record, _library.StatusEffects)
                  : nullptr;
}

std::shared_ptr<BuildingItemInstance> ItemInstanceFactory::TryCreateBuilding(ItemInstanceDefinition definition) const
{
    const auto record = Find(_library.DefenseTowers, definition.ResourceId, "building");
    return record ? std::make_shared<BuildingItemInstance>(std::move(definition), record, _library.StatusEffects)
                  : nullptr;
}

std::shared_ptr<GorvaldItemInstance> ItemInstanceFactory::TryCreateGorvald(ItemInstanceDefinition definition) const
{
    const auto record = Find(_library.Gorvalds, definition.ResourceId, "gorvald");
    return record ? std::make_shared<GorvaldItemInstance>(std::move(definition), *record, _gorvaldAbilities) : nullptr;
}

std::shared_ptr<GorvaldAbilityItemInstance>
ItemInstanceFactory::TryCreateGorvaldAbility(ItemInstanceDefinition definition) const
{
    const auto record = Find(_library.GorvaldAbilities, definition.ResourceId, "gorvald ability");
    return record ? std::make_shared<GorvaldAbilityItemInstance>(std::move(definition), *record, _library.StatusEffects)
                  : nullptr;
}

std::shared_ptr<SlugItemInstance> ItemInstanceFactory::TryCreateSlug(const Data::ItemInstanceDataT& stored) const
{
    return TryCreateSlug(_definitions.CreateItemDefInstanceFromSerialized(stored));
}
std::shared_ptr<BuildingItemInstance>
ItemInstanceFactory::TryCreateBuilding(const Data::ItemInstanceDataT& stored) const
{
    return TryCreateBuilding(_definitions.CreateItemDefInstanceFromSerialized(stored));
}
std::shared_ptr<GorvaldItemInstance> ItemInstanceFactory::TryCreateGorvald(const Data::ItemInstanceDataT& stored) const
{
    auto gorvald = TryCreateGorvald(_definitions.CreateItemDefInstanceFromSerialized(stored));
    if (!gorvald)
        Log::Information("Failed to create gorvald: " + stored.ResId.value_or(""));
    return gorvald;
}
std::shared_ptr<GorvaldAbilityItemInstance>
ItemInstanceFactory::TryCreateGorvaldAbility(const Data::ItemInstanceDataT& stored) const
{
    return TryCreateGorvaldAbility(_definitions.CreateItemDefInstanceFromSerialized(stored));
}

std::shared_ptr<SlugItemInstance> ItemInstanceFactory::TryCreateSlug(const Data::ItemInstanceData& record) const
{
    return TryCreateSlug(Data::UnPack<Data::ItemInstanceDataT>(record));
}
std::shared_ptr<BuildingItemInstance> ItemInstanceFactory::TryCreateBuilding(const Data::ItemInstanceData& record) const
{
    return TryCreateBuilding(Data::UnPack<Data::ItemInstanceDataT>(record));
}
std::shared_ptr<GorvaldItemInstance> ItemInstanceFactory::TryCreateGorvald(const Data::ItemInstanceData& record) const
{
    return TryCreateGorvald(Data::UnPack<Data::ItemInstanceDataT>(record));
}
std::shared_ptr<GorvaldAbilityItemInstance>
ItemInstanceFactory::TryCreateGorvaldAbility(const Data::ItemInstanceData& record) const
{
    return TryCreateGorvaldAbility(Data::UnPack<Data::ItemInstanceDataT>(record));
}

std::shared_ptr<GorvaldAbilityItemInstance>
ItemInstanceFactory::TryCreateAbilityItemForGorvald(const GorvaldItemInstance& gorvald,
                                                    const std::string& abilityId) const
{
    auto ability = TryCreateGorvaldAbility(_definitions.CreateNewItemDefInstance(
        ItemCategoryType::GorvaldAbility, gorvald.ItemDef.ItemRarity, gorvald.ItemDef.ItemLevel, abilityId));
    if (!ability)
        Log::Information(Format("Failed to create ability {0} for gorvald {1}", abilityId, gorvald.ItemDef.ResourceId));
    return ability;
}

std::optional<std::vector<std::shared_ptr<GorvaldAbilityItemInstance>>>
ItemInstanceFactory::TryCreateAbilityItemsForGorvald(const GorvaldItemInstance& gorvald) const
{
    std::vector<std::shared_ptr<GorvaldAbilityItemInstance>> abilities;
    for (const std::string& id : gorvald.EquippedAbilityIds) {
        abilities.push_back(TryCreateAbilityItemForGorvald(gorvald, id));
        if (!abilities.back())
            return {};
    }
    return abilities;
}
