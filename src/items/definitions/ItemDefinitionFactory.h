#pragma once
#include "data/QvDataLibrary.h"
#include "items/definitions/ItemInstanceDefinition.h"

// Makes item definitions, new ones and those of stored items. An id without a design record gives one without a name.
class ItemDefinitionFactory
{
public:
    explicit ItemDefinitionFactory(const Data::QvDataLibrary& library) : _library(library) {}

    // An item that nobody has had yet: it gets an instance id of its own.
    ItemInstanceDefinition CreateNewItemDefInstance(Data::ItemCategoryType category, Data::ItemRarityType rarity,
                                                    int itemLevel, std::string resourceId,
                                                    std::vector<ItemAffixInstance> affixes = {},
                                                    std::vector<std::string> childrenIds = {}) const;
    ItemInstanceDefinition CreateExistingItemDefInstance(Data::ItemCategoryType category, Data::ItemRarityType rarity,
                                                         int itemLevel, std::string resourceId, std::string instanceId,
                                                         std::vector<ItemAffixInstance> affixes = {},
                                                         std::vector<std::string> childrenIds = {}) const;

    // An affix that the game no longer has is left out, with a warning in the log.
    ItemInstanceDefinition CreateItemDefInstanceFromSerialized(const Data::ItemInstanceDataT& stored) const;

private:
    void Describe(ItemInstanceDefinition& item) const;

    const Data::QvDataLibrary& _library;
};
