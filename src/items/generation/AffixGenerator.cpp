#include "items/generation/AffixGenerator.h"

#include "base/SimulationLCG.h"
#include "data/items/AffixTable.h"

using Data::ItemRarityType;

namespace
{
int NumberOfAffixes(ItemRarityType rarity)
{
    switch (rarity) {
    case ItemRarityType::Uncommon:
        return 1;
    case ItemRarityType::Elite:
        return 2;
    case ItemRarityType::Legendary:
        return AffixGenerator::MostAffixes;
    default:
        return 0;
    }
}

using Recipes = std::vector<const ItemAffixRecipe*>;

// Draws no number when there is no choice.
Recipes::iterator Draw(Recipes& recipes)
{
    if (recipes.size() == 1)
        return recipes.begin();
    float sum = 0;
    for (const ItemAffixRecipe* recipe : recipes)
        sum += recipe->ChanceWeight;
    const float drawn = SimulationLCG::Range(0.0f, sum);
    float reached = 0;
    const auto last = recipes.end() - 1;
    for (auto recipe = recipes.begin(); recipe != last; ++recipe)
        if ((reached += (*recipe)->ChanceWeight) >= drawn)
            return recipe;
    return last;
}
} // namespace

std::vector<ItemAffixInstance> AffixGenerator::GenerateRandomAffixInstances(Data::ItemCategoryType category,
                                                                            ItemRarityType rarity, int itemLevel,
                                                                            int numberOfAffixes) const
{
    if (numberOfAffixes <= 0)
        numberOfAffixes = NumberOfAffixes(rarity);
    Recipes fitting;
    for (const ItemAffixRecipe& recipe : _table.GetRecipesForCategory(category))
        if (itemLevel >= recipe.MinItemLevel && (recipe.RarityFlags & rarity) == rarity)
            fitting.push_back(&recipe);

    // All affixes are drawn before any quality: the order is part of what devices share.
    Recipes chosen;
    while (std::ssize(chosen) < numberOfAffixes && !fitting.empty()) {
        const auto drawn = Draw(fitting);
        chosen.push_back(*drawn);
        fitting.erase(drawn);
    }

    std::vector<ItemAffixInstance> affixes;
    for (const ItemAffixRecipe* recipe : chosen) {
        ItemAffixInstance& affix = affixes.emplace_back(recipe->AffixId, recipe->NameType);
        for (const ItemAttributeRange& range : recipe->Attributes)
            affix.Attributes.push_back(
                ItemAttributeInstance::Roll(range, 1 + SimulationLCG::Range(0, range.NumQualityLevels)));
    }
    return affixes;
}
