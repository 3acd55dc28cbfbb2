/*
 * Rolls large numbers of items with fixed seeds and compares how often things turn up with the
 * weights in the loaded content. The Loot fixture loads the library and builds a generator on it;
 * several tests then change the library's tables and expect the generator to follow. One test
 * measures the spread of rarities, categories, items and affixes through ExpectSpread, and the
 * others pin down counts, limits and fallbacks. The last test draws from a weighted bag directly,
 * without the library.
 */
#include "base/SimulationLCG.h"
#include "data/ContentFolder.h"
#include "data/items/WeightedRandomBag.h"
#include "items/generation/ItemDefGenerator.h"
#include "items/instances/ItemInstanceFactory.h"

#include <cmath>
#include <gtest/gtest.h>
#include <set>

using Data::ItemCategoryType;
using Data::ItemRarityType;

namespace
{
using Draws = std::map<std::string, int>;
using Weights = std::vector<std::pair<std::string, double>>;

// Each name was drawn about as often as its weight promises, and no other name at all.
void ExpectSpread(Draws drawn, const Weights& weights)
{
    // The counts come by value because the checks below consume them: a name that was never drawn
    // is read as 0, and a checked name is erased. Each name may therefore stand only once in the
    // weights, as a second entry would be compared with 0.
    double count = 0;
    for (const auto& [name, times] : drawn)
        count += times;
    double sum = 0;
    for (const auto& [name, weight] : weights)
        sum += weight;
    for (const auto& [name, weight] : weights) {
        const double chance = weight / sum;
        // The tolerance is five standard deviations of a binomial count, plus 2 so that very small
        // expectations do not fail by a single draw. For 100000 draws at a chance of 0.005, 500
        // are expected, the deviation is about 22.3, and anything within about 113 passes.
        EXPECT_NEAR(drawn[name], count * chance, 5 * std::sqrt(count * chance * (1 - chance)) + 2) << name;
        drawn.erase(name);
    }
    // What is left over was drawn without having a weight. The message reads the first leftover
    // only when the check fails, so it never touches an empty map.
    EXPECT_TRUE(drawn.empty()) << drawn.begin()->first;
}

class Loot : public testing::Test
{
protected:
    Loot()
    {
        // Members are built before this body runs, so the seeds are set after the library is
        // loaded and the generator made. Each test thus starts its rolls from the same state,
        // whichever tests ran before it.
        SimulationLCG::Seed(1);
        Random::Seed(1);
        BagRandom::Seed(1);
    }

    Data::ContentFolder Content = Data::ContentFolder::FromEnvironment();
    std::unique_ptr<Data::QvDataLibrary> Library = Data::LoadLibrary(Content);
    ItemDefGenerator Generator{*Library};
};
} // namespace

TEST_F(Loot, SpreadsAsTheTablesSay)
{
    Draws rarities, categories;
    std::map<std::pair<ItemCategoryType, int>, Draws> kinds;
    std::map<std::tuple<ItemCategoryType, int, ItemRarityType>, Draws> affixes;
    std::set<std::string> instanceIds;
    const ItemInstanceFactory factory(*Library);

    constexpr int count = 100000;
    for (int i = 0; i < count; ++i) {
        // The level runs through 1 to MaxItemLevel again and again, so the levels get equal shares
        // of the items, give or take one.
        const int level = 1 + i % ItemDefGenerator::MaxItemLevel;
        const ItemInstanceDefinition item = Generator.GenerateSpecificItem(LootContext{.ALevel = level});
        ++rarities[Data::EnumNameItemRarityType(item.ItemRarity)];
        ++categories[Data::EnumNameItemCategoryType(item.ItemCategory)];
        ++kinds[{item.ItemCategory, level}][item.ResourceId];
        // Only the first affix is counted. The affixes of one item must differ, so later picks
        // depend on earlier ones and would not follow the plain weights.
        if (!item.Affixes.empty())
            ++affixes[{item.ItemCategory, level, item.ItemRarity}][item.Affixes.front().AffixId];

        ASSERT_EQ(item.ItemLevel, level);
        if (i % 10 == 0)
            ASSERT_TRUE(factory.TryCreateItem(item)) << item.ResourceId;
        ASSERT_TRUE(instanceIds.insert(item.InstanceId).second);
        std::set<std::string> affixIds;
        for (const ItemAffixInstance& affix : item.Affixes)
            ASSERT_TRUE(affixIds.insert(affix.AffixId).second);
    }

    // Rarities are tried from the top, each taking its share of what the ones above left over:
    // 0.5%, then 5%, then 10%. Of 100000 items about 500 are Legendary, 4975 Elite, 9453 Uncommon
    // and 85073 Normal.
    ExpectSpread(rarities, {{"Legendary", 0.005},
                            {"Elite", 0.995 * 0.05},
                            {"Uncommon", 0.995 * 0.95 * 0.1},
                            {"Normal", 0.995 * 0.95 * 0.9}});
    ExpectSpread(categories, {{"Gorvald", 1}, {"Unit", 8}});
    // Items are grouped by level as well as category, because the minimum level of a rate decides
    // whether it takes part, and with it the sum that the other weights are divided by.
    for (const auto& [key, drawn] : kinds) {
        Weights weights;
        for (const ItemDropRate& rate : Library->ItemDropTables.at("droptable").GetDropTableItemsForCategory(key.first))
            if (rate.MinItemLevel <= key.second)
                weights.emplace_back(rate.ItemId, rate.ChanceWeight);
        ExpectSpread(drawn, weights);
    }
    for (const auto& [key, drawn] : affixes) {
        const auto& [category, level, rarity] = key;
        Weights weights;
        for (const ItemAffixRecipe& recipe : Library->AffixTable.GetRecipesForCategory(category))
            if (recipe.MinItemLevel <= level && (recipe.RarityFlags & rarity) == rarity)
                weights.emplace_back(recipe.AffixId, recipe.ChanceWeight);
        ExpectSpread(drawn, weights);
    }
}

TEST_F(Loot, HasAsManyAffixesAsItsRarityBrings)
{
    Library->AffixTable = {};
    // Two recipes are open from level 1 and three more from level 3, none of them for Normal or
    // Elite. A Legendary item of level 9 gets 4 of the five, but at level 2 only a and b qualify,
    // and it gets 2 rather than repeats. Elite gets none for want of a recipe.
    for (const auto& [id, minLevel] : {std::pair("a", 1), {"b", 1}, {"c", 3}, {"d", 3}, {"e", 3}})
        Library->AffixTable.Add({.AffixId = id,
                                 .ItemCategory = ItemCategoryType::Unit,
                                 .RarityFlags = ItemRarityType::Uncommon | ItemRarityType::Legendary,
                                 .MinItemLevel = minLevel,
                                 .Attributes = {{}}});
    struct Case {
        ItemRarityType Rarity;
        int Level;
        std::size_t Affixes;
    };
    for (const Case c : {Case{ItemRarityType::Normal, 9, 0},
                         {ItemRarityType::Uncommon, 9, 1},
                         {ItemRarityType::Elite, 9, 0},
                         {ItemRarityType::Legendary, 9, 4},
                         {ItemRarityType::Legendary, 2, 2}})
        EXPECT_EQ(Generator.GenerateSpecificItem(ItemCategoryType::Unit, c.Rarity, c.Level).Affixes.size(), c.Affixes);
}

TEST_F(Loot, StaysWithinItsBounds)
{
    struct Case {
        int Wanted, OfContext, Level;
    };
    // A wanted level of 0 leaves the choice to the level of the context, and the result is held
    // between 1 and 9: a context of 12 gives 9, a context of 0 gives 1, and a wanted 30 gives 9.
    for (const Case c : {Case{0, 12, 9}, {0, 0, 1}, {4, 12, 4}, {30, 1, 9}})
        EXPECT_EQ(Generator.GenerateSpecificItem({.ALevel = c.OfContext}, {.ItemLevel = c.Wanted}).ItemLevel, c.Level);

    const RolledItemRecipe elite{.MinItemRarity = ItemRarityType::Elite, .MaxItemRarity = ItemRarityType::Elite};
    // The huge bonus pushes every roll upwards, so this shows that the maximum rarity still holds
    // against it.
    const RolledItemRecipe common{.MaxItemRarity = ItemRarityType::Uncommon,
                                  .ItemGenContext = {.MagicFindBonus = 100000}};
    for (int i = 0; i < 50; ++i) {
        EXPECT_EQ(Generator.GenerateSpecificItem(elite).ItemRarity, ItemRarityType::Elite);
        EXPECT_EQ(Generator.GenerateSpecificItem(common).ItemRarity, ItemRarityType::Uncommon);
    }
}

TEST_F(Loot, FallsBackWhenNothingCanDrop)
{
    // The requested table does not exist and the usual one is emptied, so neither can supply an
    // item. Each category must then give its own fixed item instead of failing.
    Library->ItemDropTables["droptable"] = {};
    for (const auto& [category, id] :
         {std::pair(ItemCategoryType::Unit, "unit_cat_infantry"), std::pair(ItemCategoryType::Gorvald, "gorvald_boots"),
          std::pair(ItemCategoryType::GorvaldAbility, "cmda_flame_strike")})
        EXPECT_EQ(Generator.GenerateSpecificItem({.ItemDropTableId = "unknown"}, {.Category = category}).ResourceId,
                  id);
}

TEST(WeightedRandomBag, DrawsEachItemOnce)
{
    BagRandom::Seed(1);
    WeightedRandomBag<char> bag;
    for (const auto& [item, weight] : {std::pair('a', 5), {'b', 0}, {'c', 1000000}, {'a', 5}})
        bag.AddEntry(item, weight);
    struct Case {
        int Amount;
        std::vector<char> Items;
    };
    // Amounts below 1 give nothing. Asking for 4, the number of entries, returns them all in the
    // order of adding, even b with weight 0 and the second a. Asking for 9 draws distinct items,
    // so a comes once and b not at all. The weight of c makes it come first in all but about one
    // of 100000 draws.
    for (const Case& c :
         {Case{-1, {}}, {0, {}}, {1, {'c'}}, {2, {'c', 'a'}}, {4, {'a', 'b', 'c', 'a'}}, {9, {'c', 'a'}}})
        EXPECT_EQ(bag.GetRandomUnique(c.Amount), c.Items) << c.Amount;
    EXPECT_EQ(WeightedRandomBag<int>().GetRandom(), 0);
}
