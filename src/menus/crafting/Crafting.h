#pragma once
#include "items/generation/ItemDefGenerator.h"
#include "items/instances/ItemInstances.h"

#include <array>
#include <memory>

// What slugs can be made of others. The first one changes; the three helpers, which are used up, decide how.
namespace Crafting
{
enum class CraftType { None, ReRoll, LevelUp, RarityUp };

using Slots = std::array<std::shared_ptr<IItemInstance>, 4>;

CraftType FigureOutWhichType(const Slots& slots);
const char* NameOf(CraftType type);
Data::ItemRarityType RarerThan(Data::ItemRarityType rarity);             // by one step; nothing is rarer than legendary
int CalculateCost(const ItemInstanceDefinition& result, CraftType type); // in coins

// Its affixes are rolled anew each time, but for a higher level. None when the player would see no difference.
std::optional<ItemInstanceDefinition> GenerateDefinition(const Slots& slots, const Data::QvDataLibrary& library);
} // namespace Crafting
