#include "cards/ItemWords.h"
#include "cards/stats/StatReading.h"
#include "sim/stats/SlugStats.h"

#include <gtest/gtest.h>

using enum Data::ItemAttributeTarget;
using Data::ItemCategoryType;
using Data::StatType;

namespace
{
constexpr auto EnhancedStat = Data::ItemAttributeType::EnhancedStat;
constexpr auto AdditionalStat = Data::ItemAttributeType::AdditionalStat;
} // namespace

TEST(ItemWords, NamesAnItemByItsAffixes)
{
    ItemInstanceDefinition item{.ItemName = "Needler"};
    EXPECT_EQ(ItemWords::AffixedName(item), "Needler");
    item.Affixes = {{"bitey", ItemAffixNamePosition::Prefix, {}},
                    {"legendary_stomach", ItemAffixNamePosition::None, {}},
                    {"crusty", ItemAffixNamePosition::Prefix, {}},
                    {"of_quick_hiccups", ItemAffixNamePosition::Suffix, {}},
                    {"of_the_long_lunge", ItemAffixNamePosition::Suffix, {}}};
    EXPECT_EQ(ItemWords::AffixedName(item), "Crusty Bitey Needler of Quick Hiccups and the Long Lunge");
}

TEST(ItemWords, DescribeAttributes)
{
    struct Case {
        ItemAttributeInstance Attribute;
        ItemCategoryType OfItem;
        const char* Words;
    };
    for (const Case& c : {
             Case{{EnhancedStat, StatType::Attack, Self, 15}, ItemCategoryType::Unit, "+15% Attack"},
             {{AdditionalStat, StatType::MoveSpeed, Self, 2}, ItemCategoryType::Unit, "2 Additional Move Speed"},
             {{EnhancedStat, StatType::Cooldown, Self, -9}, ItemCategoryType::Unit, "-9% Cooldown"},
             {{AdditionalStat, StatType::Defense, Self, 3}, ItemCategoryType::Unit, "3 Additional Defense"},
             {{EnhancedStat, StatType::Attack, AllUnits, 5}, ItemCategoryType::Gorvald, "+5% Attack to All Units"},
             {{EnhancedStat, StatType::Attack, Parent, 5}, ItemCategoryType::Unit, "+5% Attack to Parent Building"},
             {{EnhancedStat, StatType::Attack, Parent, 5}, ItemCategoryType::GorvaldAbility, "+5% Attack to Gorvald"},
             {{EnhancedStat, StatType::Cooldown, Children, -5},
              ItemCategoryType::Gorvald,
              "-5% Cooldown to Gorvald Abilities"},
         })
        EXPECT_EQ(ItemWords::Describe(c.Attribute, c.OfItem), c.Words);
}

TEST(ItemWords, TurnIdsIntoNames)
{
    EXPECT_EQ(ItemWords::NameFromId("slug_fire_imp_zone"), "Fire Imp");
    EXPECT_EQ(ItemWords::NameFromId("gorvald_boots"), "Boots");
    EXPECT_EQ(ItemWords::NameFromId("odd_one"), "Odd One");
}

TEST(StatReading, TellsTheValueAndWhatChangedIt)
{
    struct Case {
        double Base, Combined;
        bool ShowsModifier;
        const char* Text;
        int Change;
    };
    for (const Case& c : {Case{10, 7, true, "7 (-3)", -1},
                          {10, 7, false, "7", -1},
                          {2.5, 2, true, "2 (-0.5)", -1},
                          {2, 2.34, true, "2.3 (+0.3)", 1},
                          {5, 5, true, "5", 0}}) {
        const StatReading reading = StatHelper::Read(c.Base, c.Combined, c.ShowsModifier);
        EXPECT_EQ(reading.Text, c.Text);
        EXPECT_EQ(reading.Change, c.Change) << c.Text;
    }

    QvSim::SlugStats slug;
    slug.CooldownSeconds.SetBaseValue(2);
    slug.CooldownSeconds.TryAddMod(QvSim::StatMod<Fixed>{Data::StatFunctionType::Multiply, Fixed(0.5)});
    EXPECT_GT(StatHelper::TryRead(slug, StatType::Cooldown, false)->Change, 0) << "sooner is better";
    EXPECT_FALSE(StatHelper::TryRead(slug, StatType::Offense, false)) << "slugs have none";
}

TEST(StatReading, TellsResistancesInWholePercent)
{
    struct Case {
        double Base, Combined;
        const char* Text;
        int Change;
    };
    for (const Case& c : {Case{0.75, 0.75, "25%", 0},
                          {1.2, 1.2, "-20%", -1},
                          {0.85, 0.85, "15%", 0},
                          {1, 0.9, "10% (+10%)", 1},
                          {0.5, 0.75, "25% (-25%)", -1}}) {
        const StatReading reading = StatHelper::ReadResistance(Fixed(c.Base), Fixed(c.Combined), true);
        EXPECT_EQ(reading.Text, c.Text);
        EXPECT_EQ(reading.Change, c.Change) << c.Text;
    }
}
