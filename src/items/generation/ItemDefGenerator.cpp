#include "items/generation/ItemDefGenerator.h"

#include "base/Log.h"
#include "base/Random.h"
#include "base/SimulationLCG.h"
#include "base/Text.h"
#include "data/items/WeightedRandomBag.h"
#include "items/generation/ItemRarityGenerator.h"
#include "schema/design_generated.h"

#include <algorithm>
#include <stdexcept>

using Data::ItemCategoryType;
using Data::ItemRarityType;

namespace
{
template <class Group>
std::string GetRandomId(const Group& group)
{
    std::vector<std::string> ids(group.AllKeys().begin(), group.AllKeys().end());
    if (ids.size() < 2)
        return ids.empty() ? "" : ids.front();
    std::ranges::sort(ids);
    return ids[static_cast<std::size_t>(SimulationLCG::Range(0, static_cast<std::int32_t>(ids.size())))];
}

std::string GetRandomId(const Data::QvDataLibrary& library, ItemCategoryType category)
{
    switch (category) {
    case ItemCategoryType::Unit:
        return GetRandomId(library.SlugAgents);
    case ItemCategoryType::Gorvald:
        return GetRandomId(library.Gorvalds);
    case ItemCategoryType::GorvaldAbility:
        return GetRandomId(library.GorvaldAbilities);
    case ItemCategoryType::Building:
        return GetRandomId(library.DefenseTowers);
    }
    throw std::invalid_argument("Unrecognized category: " + std::to_string(static_cast<int>(category)));
}

// What a player gets when a drop table has nothing of the category.
std::string FallbackId(ItemCategoryType category)
{
    switch (category) {
    case ItemCategoryType::Unit:
        return "unit_cat_infantry";
    case ItemCategoryType::Gorvald:
        return "gorvald_boots";
    case ItemCategoryType::GorvaldAbility:
        return "cmda_flame_strike";
    default:
        return "";
    }
}
} // namespace

ItemInstanceDefinition
ItemDefGenerator::GenerateSpecificItem(ItemCategoryType category, ItemRarityType rarity, int itemLevel,
                                       std::string resourceId,
                                       std::optional<std::vector<ItemAffixInstance>> affixes) const
{
    if (!affixes)
        affixes = _affixes.GenerateRandomAffixInstances(category, rarity, itemLevel);
    if (resourceId.empty())
        resourceId = GetRandomId(_library, category);
    return _definitions.CreateNewItemDefInstance(category, rarity, itemLevel, std::move(resourceId),
                                                 std::move(*affixes));
}

ItemInstanceDefinition ItemDefGenerator::GenerateSpecificItem(const LootContext& context,
                                                              const LootItemRecipe& wanted) const
{
    const ItemDropTable* named = _dropTables.GetItemDropTable(context.ItemDropTableId);
    const ItemDropTable& table = named ? *named : _dropTables.DefaultDropTable();
    const ItemCategoryType category = wanted.Category ? *wanted.Category : GetRandomItemCategoryType(table);
    const int itemLevel = std::clamp(wanted.ItemLevel != 0 ? wanted.ItemLevel : context.ALevel, 1, MaxItemLevel);
    std::string resourceId = wanted.ResourceId;
    if (resourceId.empty())
        resourceId = table.TryGetRandomResId(category, itemLevel, wanted.OtherKinds).value_or("");
    if (resourceId.empty())
        resourceId = table.TryGetRandomResId(category, itemLevel).value_or("");
    if (resourceId.empty()) {
        Log::Warning(
            Format("Unable to get random item from droptable: {0}, category: {1}, level: {2}. Giving out defaults",
                   context.ItemDropTableId, Data::EnumNameItemCategoryType(category), itemLevel));
        resourceId = FallbackId(category);
    }
    const ItemRarityType rarity =
        wanted.Rarity ? *wanted.Rarity : ItemRarityGenerator::GetRarityUsingMagicFind(context.MagicFind);
    return Generate(category, rarity, itemLevel, std::move(resourceId));
}

ItemInstanceDefinition ItemDefGenerator::GenerateSpecificItem(const RolledItemRecipe& recipe) const
{
    const ItemGenerationContext& context = recipe.ItemGenContext;
    const ItemDropTable& table = context.DropTable ? *context.DropTable : _dropTables.DefaultDropTable();
    const ItemCategoryType category = recipe.ItemCategory ? *recipe.ItemCategory : GetRandomItemCategoryType(table);
    const ItemRarityType rarity =
        std::min(std::max(ItemRarityGenerator::GetRarityUsingMagicFind(context.MagicFindBonus), recipe.MinItemRarity),
                 recipe.MaxItemRarity);
    const int itemLevel = std::clamp(Random::Range(context.MinItemLevel, context.MaxItemLevel + 1), 1, MaxItemLevel);
    std::string resourceId = recipe.ResId;
    if (resourceId.empty())
        resourceId = table.TryGetRandomResId(category, itemLevel).value_or("");
    return Generate(category, rarity, itemLevel, std::move(resourceId));
}

ItemInstanceDefinition ItemDefGenerator::Generate(ItemCategoryType category, ItemRarityType rarity, int itemLevel,
                                                  std::string resourceId) const
{
    auto affixes = _affixes.GenerateRandomAffixInstances(category, rarity, itemLevel);
    std::vector<std::string> abilities;
    if (category == ItemCategoryType::Gorvald)
        abilities = _gorvaldAbilities.GenerateAbilitiesForGorvald(resourceId, itemLevel);
    return _definitions.CreateNewItemDefInstance(category, rarity, itemLevel, std::move(resourceId), std::move(affixes),
                                                 std::move(abilities));
}

bool ItemDefGenerator::CanGrow(const ItemInstanceDefinition& slug) const
{
    const auto record = _library.SlugAgents.TryGet(slug.ResourceId);
    return record && Data::Len(record->Stats()) > 0 &&
           record->Stats()->Get(record->Stats()->size() - 1)->Level() > slug.EffectiveLevel();
}

ItemCategoryType ItemDefGenerator::GetRandomItemCategoryType(const ItemDropTable& table)
{
    WeightedRandomBag<ItemCategoryType> bag;
    for (const auto& [category, weight] :
         {std::pair(ItemCategoryType::Gorvald, 1), std::pair(ItemCategoryType::Unit, 8)})
        if (!table.GetDropTableItemsForCategory(category).empty())
            bag.AddEntry(category, weight);
    return bag.GetRandom();
}
