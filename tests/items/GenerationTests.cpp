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
// Compares what was drawn with what the weights promise, however the choice changed from draw to draw.
class Spread
{
public:
    struct Choice {
        std::string Name;
        double Weight;
    };

    void Draw(const std::string& drawn, const std::vector<Choice>& choices)
    {
        double sum = 0;
        for (const Choice& choice : choices)
            sum += choice.Weight;
        for (const Choice& choice : choices) {
            const double chance = choice.Weight / sum;
            Tally& tally = _tallies[choice.Name];
            tally.Expected += chance;
            tally.Variance += chance * (1 - chance);
        }
        ++_tallies[drawn].Drawn;
    }

    void ExpectFair() const
    {
        for (const auto& [name, tally] : _tallies)
            EXPECT_NEAR(tally.Drawn, tally.Expected, 4 * std::sqrt(tally.Variance) + 0.5) << name;
    }

private:
    struct Tally {
        double Drawn = 0;
        double Expected = 0;
        double Variance = 0;
    };
    std::map<std::string, Tally> _tallies;
};

class Loot : public testing::Test
{
protected:
    Loot()
    {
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
    const std::vector<Spread::Choice> rarityChances{
        {"Legendary", 0.005}, {"Elite", 0.995 * 0.05}, {"Uncommon", 0.995 * 0.95 * 0.1}, {"Normal", 0.995 * 0.95 * 0.9}};
    const std::vector<Spread::Choice> categoryChances{{"Gorvald", 1}, {"Unit", 8}};
    const ItemDropTable& table = Library->ItemDropTables.at("droptable");
    Spread rarities, categories, kinds, affixes, qualities;
    std::set<std::string> instanceIds;
    const ItemInstanceFactory factory(*Library);

    constexpr int count = 100000;
    for (int i = 0; i < count; ++i) {
        const int level = 1 + i % 9;
        const ItemInstanceDefinition item = Generator.GenerateSpecificItem(LootContext{.ALevel = level});
        rarities.Draw(Data::EnumNameItemRarityType(item.ItemRarity), rarityChances);
        categories.Draw(Data::EnumNameItemCategoryType(item.ItemCategory), categoryChances);

        std::vector<Spread::Choice> kindChances;
        for (const ItemDropRate& rate : table.GetDropTableItemsForCategory(item.ItemCategory))
            if (rate.MinItemLevel <= level)
                kindChances.push_back({rate.ItemId, rate.ChanceWeight});
        kinds.Draw(item.ResourceId, kindChances);

        std::vector<Spread::Choice> affixChances;
        for (const ItemAffixRecipe& recipe : Library->AffixTable.GetRecipesForCategory(item.ItemCategory))
            if (recipe.MinItemLevel <= level && (recipe.RarityFlags & item.ItemRarity) != ItemRarityType{})
                affixChances.push_back({recipe.AffixId, recipe.ChanceWeight});
        const std::map<ItemRarityType, std::size_t> affixCounts{
            {ItemRarityType::Normal, 0}, {ItemRarityType::Uncommon, 1}, {ItemRarityType::Elite, 2}, {ItemRarityType::Legendary, 4}};
        ASSERT_EQ(item.Affixes.size(), std::min(affixCounts.at(item.ItemRarity), affixChances.size()));
        std::set<std::string> affixIds;
        for (const ItemAffixInstance& affix : item.Affixes) {
            ASSERT_TRUE(std::ranges::any_of(affixChances, [&](const auto& choice) { return choice.Name == affix.AffixId; }));
            affixIds.insert(affix.AffixId);
        }
        ASSERT_EQ(affixIds.size(), item.Affixes.size());
        if (!item.Affixes.empty())
            affixes.Draw(item.Affixes.front().AffixId, affixChances);

        ASSERT_EQ(item.ItemLevel, level);
        ASSERT_TRUE(instanceIds.insert(item.InstanceId).second);
        ASSERT_TRUE(factory.TryCreateItem(item)) << item.ResourceId;
    }
    rarities.ExpectFair();
    categories.ExpectFair();
    kinds.ExpectFair();
    affixes.ExpectFair();
}
