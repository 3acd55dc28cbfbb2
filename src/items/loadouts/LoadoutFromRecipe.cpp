#include "items/loadouts/LoadoutFromRecipe.h"

#include "items/generation/ItemDefGenerator.h"
#include "items/instances/ItemInstanceFactory.h"
#include "schema/design_generated.h"

using Data::ItemCategoryType;
using Data::ItemRarityType;

namespace
{
using ItemRecipe = Data::LoadoutItemInstanceRecipeData;

class RecipeReader
{
public:
    explicit RecipeReader(const Data::QvDataLibrary& library) : _generator(library), _factory(library) {}

    void ReadGorvald(PlayerItemLoadout& loadout, const Data::LoadoutRecipeData& recipe, int level) const
    {
        if (!recipe.Gorvald() || Data::Text(recipe.Gorvald()->ResId()).empty())
            return;
        loadout.Gorvald = _factory.TryCreateGorvald(Item(ItemCategoryType::Gorvald, recipe.Gorvald(), level));
        if (!loadout.Gorvald)
            return;
        const int count = Data::Len(recipe.GorvaldAbilities());
        const int slots = static_cast<int>(loadout.Gorvald->Slots.size());
        for (int i = 0; i < slots && (i < count || (count == 0 && recipe.RandomGorvaldAbilities())); ++i)
            Add(loadout.GorvaldAbilities,
                _factory.TryCreateGorvaldAbility(Item(ItemCategoryType::GorvaldAbility,
                                                      Data::At(recipe.GorvaldAbilities(), i), loadout.Gorvald->Level)));
    }

    void ReadSlugs(PlayerItemLoadout& loadout, const Data::LoadoutRecipeData& recipe, int level) const
    {
        constexpr int randomSlugs = 4;
        const int count = Data::Len(recipe.Units());
        for (int i = 0; i < (count > 0 ? count : randomSlugs); ++i)
            Add(loadout.Slugs,
                _factory.TryCreateSlug(Item(ItemCategoryType::Unit, Data::At(recipe.Units(), i), level)));
    }

    void ReadBuildings(PlayerItemLoadout& loadout, const Data::LoadoutRecipeData& recipe, int level) const
    {
        for (const ItemRecipe* tower : Data::Each(recipe.Towers()))
            Add(loadout.Buildings, _factory.TryCreateBuilding(Item(ItemCategoryType::Building, tower, level)));
        if (Data::Len(recipe.Towers()) == 0)
            Add(loadout.Buildings, _factory.TryCreateBuilding(_generator.GenerateSpecificItem(
                                       ItemCategoryType::Building, ItemRarityType::Normal, level, "bldg_basic")));
    }

private:
    // Without a recipe it is any normal item of the category.
    ItemInstanceDefinition Item(ItemCategoryType category, const ItemRecipe* recipe, int level) const
    {
        if (!recipe)
            return _generator.GenerateSpecificItem(category, ItemRarityType::Normal, level);
        return _generator.GenerateSpecificItem(
            category, recipe->Rarity(), recipe->Level() > 0 ? recipe->Level() : level, Data::Text(recipe->ResId()));
    }

    // What can't be made, or has no slot left, is passed over.
    template <class Item>
    static void Add(TypedLoadoutSlots<Item>& slots, std::shared_ptr<Item> item)
    {
        if (item)
            slots.TryAdd(std::move(item));
    }

    ItemDefGenerator _generator;
    ItemInstanceFactory _factory;
};
} // namespace

PlayerItemLoadout LoadoutFromRecipe(const Data::LoadoutRecipeData& recipe, int playerLevel,
                                    const Data::QvDataLibrary& library)
{
    const RecipeReader reader(library);
    PlayerItemLoadout loadout;
    reader.ReadGorvald(loadout, recipe, playerLevel);
    reader.ReadSlugs(loadout, recipe, playerLevel);
    reader.ReadBuildings(loadout, recipe, playerLevel);
    return loadout;
}
