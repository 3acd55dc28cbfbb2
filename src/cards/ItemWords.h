#pragma once
#include "items/definitions/ItemInstanceDefinition.h"

// What cards and lists say about items.
namespace ItemWords
{
std::string AffixedName(const ItemInstanceDefinition& item); // "Bitey Needler of Quick Hiccups"
std::string Describe(const ItemAttributeInstance& attribute, Data::ItemCategoryType ofItem); // "+15% Attack"
std::string Requirement(const ItemInstanceDefinition& item); // why one above the level limit can't be equipped

// "cmda_fire_imp_zone" is "Fire Imp".
std::string NameFromId(std::string resourceId);
} // namespace ItemWords
