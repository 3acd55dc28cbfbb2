#include "data/ContentFolder.h"
#include "items/generation/ItemDefGenerator.h"
#include "items/instances/ItemInstanceFactory.h"
#include "items/loadouts/PlayerItemLoadout.h"
#include "schema/items_forms.h"

#include <gtest/gtest.h>

using Data::ItemCategoryType;

namespace
{
struct Affixes : testing::Test {
    Data::ContentFolder Content = Data::ContentFolder::FromEnvironment();
    std::unique_ptr<Data::QvDataLibrary> Library = Data::LoadLibrary(Content);
    ItemInstanceFactory Items{*Library};

    Data::ItemInstanceDataT Plain(ItemCategoryType category, const std::string& id)
    {
        return {.Category = category, .Level = 1, .ResId = id, .InstanceId = id, .ChildrenIds = {{}}};
    }
    // All that a loadout of one Gorvald, one ability and one slug brings into battle, in numbers. One of them has the
    // affix, as poor as it can be.
    std::string Numbers(const std::string& slugId, ItemCategoryType category, const std::string& affixId)
    {
        const auto item = [&](ItemCategoryType itsCategory, const std::string& id) {
            Data::ItemInstanceDataT data = Plain(itsCategory, id);
            if (itsCategory == category && !affixId.empty())
                data.Affixes = {{{.AffixId = affixId, .AttribQLevels = {{1, 1, 1, 1}}}}};
            return data;
        };
        PlayerItemLoadout loadout;
        loadout.Gorvald = Items.TryCreateGorvald(item(ItemCategoryType::Gorvald, "gorvald_boots"));
        loadout.GorvaldAbilities.TryAdd(
            Items.TryCreateGorvaldAbility(item(ItemCategoryType::GorvaldAbility, "cmda_flame_strike")));
        loadout.Slugs.TryAdd(Items.TryCreateSlug(item(ItemCategoryType::Unit, slugId)));
        const QvSim::SimPlayerLoadout battle = loadout.CreateSimLoadout();
        return std::to_string(loadout.MagicFind()) + Shown(battle.Slugs[0]) + Shown(*battle.Gorvald) +
               Shown(battle.Abilities[0]);
    }
    static std::string Shown(const QvSim::IDataInstance& kind)
    {
        const QvSim::DynamicStatBag& stats = kind.AllLinkedStats();
        std::string text;
        for (int type = 0; type <= static_cast<int>(Data::StatType::MAX); ++type) {
            const auto stat = static_cast<Data::StatType>(type);
            if (const auto* whole = stats.TryGetStat<QvSim::RoundedIntDynamicStat>(stat))
                text += ' ' + std::to_string(whole->CombinedValue());
            else if (const auto* broken = stats.TryGetStat<QvSim::FixDynamicStat>(stat))
                text += ' ' + broken->CombinedValue().ToString();
        }
        return text;
    }
};
} // namespace

TEST_F(Affixes, ChangeSomethingOnEveryItemThatCanRollThem)
{
    for (const auto category : {ItemCategoryType::Unit, ItemCategoryType::Gorvald, ItemCategoryType::GorvaldAbility})
        for (const ItemAffixRecipe& affix : Library->AffixTable.GetRecipesForCategory(category))
            for (const std::string& slug : Library->SlugAgents.AllKeys())
                EXPECT_NE(Numbers(slug, category, affix.AffixId), Numbers(slug, category, ""))
                    << affix.AffixId << " with " << slug;
    EXPECT_TRUE(Library->AffixTable.GetRecipesForCategory(ItemCategoryType::Building).empty())
        << "towers fight as their records say";
}

TEST_F(Affixes, DoMoreTheBetterTheyAreRolled)
{
    for (const auto category : {ItemCategoryType::Unit, ItemCategoryType::Gorvald, ItemCategoryType::GorvaldAbility})
        for (const ItemAffixRecipe& affix : Library->AffixTable.GetRecipesForCategory(category))
            for (const ItemAttributeRange& change : affix.Attributes) {
                const int gain = change.MaxValue - change.MinValue;
                EXPECT_GE(change.Stat == Data::StatType::Cooldown ? -gain : gain, 0) << affix.AffixId;
            }
}
