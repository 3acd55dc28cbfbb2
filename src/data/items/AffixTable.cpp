#include "data/items/AffixTable.h"

#include <algorithm>

void AffixTable::Add(ItemAffixRecipe recipe)
{
    _recipes[recipe.ItemCategory].push_back(std::move(recipe));
}

const std::vector<ItemAffixRecipe>& AffixTable::GetRecipesForCategory(Data::ItemCategoryType category) const
{
    static const std::vector<ItemAffixRecipe> none;
    const auto recipes = _recipes.find(category);
    return recipes == _recipes.end() ? none : recipes->second;
}

const ItemAffixRecipe* AffixTable::TryGet(Data::ItemCategoryType category, std::string_view affixId) const
{
    const std::vector<ItemAffixRecipe>& recipes = GetRecipesForCategory(category);
    const auto recipe = std::ranges::find(recipes, affixId, &ItemAffixRecipe::AffixId);
    return recipe == recipes.end() ? nullptr : &*recipe;
}
