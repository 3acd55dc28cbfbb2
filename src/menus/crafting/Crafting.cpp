#include "menus/crafting/Crafting.h"

#include "cards/ItemComparison.h"
#include "items/instances/ItemInstanceFactory.h"

using Data::ItemRarityType;

namespace
{
constexpr int Helpers = 3;
constexpr int CoinsForLevel = 50;
constexpr int CoinsForRoll = 25;
constexpr int MostRolls = 20; // until something else comes up
} // namespace

Crafting::CraftType Crafting::FigureOutWhichType(const Slots& slots)
{
    if (!slots[0])
        return CraftType::None;
    const ItemInstanceDefinition& primary = slots[0]->ItemDef;
    int asRare = 0;
    int asHigh = 0;
    for (const auto& helper : slots | std::views::drop(1)) {
        asRare += helper && helper->ItemDef.ItemRarity >= primary.ItemRarity;
        asHigh += helper && helper->ItemDef.ItemLevel >= primary.ItemLevel;
    }
    if (asRare == Helpers)
        return primary.ItemRarity == ItemRarityType::Legendary ? CraftType::None : CraftType::RarityUp;
    if (asHigh == Helpers)
        return CraftType::LevelUp;
    return asRare == 1 ? CraftType::ReRoll : CraftType::None;
}

const char* Crafting::NameOf(CraftType type)
{
    constexpr const char* names[] = {"Nothing", "Re-roll", "Level Up", "Rarity Up"};
    return names[static_cast<int>(type)];
}

ItemRarityType Crafting::RarerThan(ItemRarityType rarity)
{
    return ItemRarityType(static_cast<int>(rarity) * 2);
}

int Crafting::CalculateCost(const ItemInstanceDefinition& result, CraftType type)
{
    if (type == CraftType::None)
        return 0;
    return result.ItemLevel * (type == CraftType::LevelUp ? CoinsForLevel : CoinsForRoll);
}

std::optional<ItemInstanceDefinition> Crafting::GenerateDefinition(const Slots& slots,
                                                                   const Data::QvDataLibrary& library)
{
    const CraftType type = FigureOutWhichType(slots);
    if (type == CraftType::None)
        return {};
    const ItemInstanceDefinition& primary = slots[0]->ItemDef;
    const ItemDefGenerator generator(library);
    const auto make = [&](ItemRarityType rarity, int level, std::optional<std::vector<ItemAffixInstance>> affixes) {
        return generator.GenerateSpecificItem(primary.ItemCategory, rarity, level, primary.ResourceId,
                                              std::move(affixes));
    };
    if (type == CraftType::LevelUp && !generator.CanGrow(primary))
        return {};
    if (type == CraftType::LevelUp)
        return make(primary.ItemRarity, primary.ItemLevel + 1, primary.Affixes);
    if (type == CraftType::RarityUp)
        return make(RarerThan(primary.ItemRarity), primary.ItemLevel, {});
    const ItemInstanceFactory items(library);
    for (int roll = 0; roll < MostRolls; ++roll) {
        auto other = make(primary.ItemRarity, primary.ItemLevel, {});
        if (const auto slug = items.TryCreateItem(other); slug && !ItemComparison(*slug, *slots[0]).IsSame())
            return other;
    }
    return {};
}
