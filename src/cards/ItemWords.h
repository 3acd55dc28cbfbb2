#pragma once
#include "items/definitions/ItemInstanceDefinition.h"

#include <vector>

namespace QvSim
{
struct ISimGorvaldAbilityInstanceData;
}

// What cards and lists say about items.
namespace ItemWords
{
std::string AffixedName(const ItemInstanceDefinition& item); // "Bitey Needler of Quick Hiccups"
std::string Describe(const ItemAttributeInstance& attribute, Data::ItemCategoryType ofItem); // "+15% Attack"
std::string Requirement(const ItemInstanceDefinition& item); // why one above the level limit can't be equipped
// What a Gorvald's power does, a line for each thing: "30% of Offense as fire damage every 0.5 s".
std::vector<std::string> FiguresOf(const QvSim::ISimGorvaldAbilityInstanceData& power);

// "cmda_fire_imp_zone" is "Fire Imp".
std::string NameFromId(std::string resourceId);
} // namespace ItemWords
