#pragma once
#include "items/definitions/ItemDefinitionFactory.h"
#include "items/generation/GorvaldAbilityGenerator.h"
#include "items/instances/ItemInstances.h"

#include <memory>

namespace Data
{
struct ItemInstanceData;
}

// Makes playable items. Each operation gives none, and an error in the log, when the item's design record is missing.
class ItemInstanceFactory
{
public:
    explicit ItemInstanceFactory(const Data::QvDataLibrary& library)
        : _library(library), _definitions(library), _gorvaldAbilities(library)
    {
    }

    std::shared_ptr<IItemInstance> TryCreateItem(ItemInstanceDefinition definition) const;
    std::shared_ptr<SlugItemInstance> TryCreateSlug(ItemInstanceDefinition definition) const;
    std::shared_ptr<BuildingItemInstance> TryCreateBuilding(ItemInstanceDefinition definition) const;
    std::shared_ptr<GorvaldItemInstance> TryCreateGorvald(ItemInstanceDefinition definition) const;
    std::shared_ptr<GorvaldAbilityItemInstance> TryCreateGorvaldAbility(ItemInstanceDefinition definition) const;

    // Items as they are stored, in saves and messages.
    std::shared_ptr<SlugItemInstance> TryCreateSlug(const Data::ItemInstanceDataT& stored) const;
    std::shared_ptr<BuildingItemInstance> TryCreateBuilding(const Data::ItemInstanceDataT& stored) const;
    std::shared_ptr<GorvaldItemInstance> TryCreateGorvald(const Data::ItemInstanceDataT& stored) const;
    std::shared_ptr<GorvaldAbilityItemInstance> TryCreateGorvaldAbility(const Data::ItemInstanceDataT& stored) const;

    std::shared_ptr<SlugItemInstance> TryCreateSlug(const Data::ItemInstanceData& record) const;
    std::shared_ptr<BuildingItemInstance> TryCreateBuilding(const Data::ItemInstanceData& record) const;
    std::shared_ptr<GorvaldItemInstance> TryCreateGorvald(const Data::ItemInstanceData& record) const;
    std::shared_ptr<GorvaldAbilityItemInstance> TryCreateGorvaldAbility(const Data::ItemInstanceData& record) const;

    // The abilities of a Gorvald as items, made anew at its own level and rarity.
    std::shared_ptr<GorvaldAbilityItemInstance> TryCreateAbilityItemForGorvald(const GorvaldItemInstance& gorvald,
                                                                               const std::string& abilityId) const;
    // All that he has; none when one of them can't be made.
    std::optional<std::vector<std::shared_ptr<GorvaldAbilityItemInstance>>>
    TryCreateAbilityItemsForGorvald(const GorvaldItemInstance& gorvald) const;

private:
    const Data::QvDataLibrary& _library;
    ItemDefinitionFactory _definitions;
    GorvaldAbilityGenerator _gorvaldAbilities;
};
