#pragma once
#include "data/items/ItemAffixRecipe.h"

#include <map>
#include <string_view>

// Every affix that can roll, by the kind of item.
class AffixTable
{
public:
    void Add(ItemAffixRecipe recipe);

    // In the order of the file.
    const std::vector<ItemAffixRecipe>& GetRecipesForCategory(Data::ItemCategoryType category) const;
    // The first of that id, or none.
    const ItemAffixRecipe* TryGet(Data::ItemCategoryType category, std::string_view affixId) const;

private:
    std::map<Data::ItemCategoryType, std::vector<ItemAffixRecipe>> _recipes;
};
