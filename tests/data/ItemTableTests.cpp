#include "base/Log.h"
#include "data/items/AffixTableParser.h"
#include "data/items/ItemDropTableParser.h"

#include <gtest/gtest.h>

using namespace Data;

namespace
{
std::string ErrorsOf(const std::function<void()>& work)
{
    const std::uint64_t start = Log::Position();
    work();
    std::string errors;
    for (const Log::Line& line : Log::Since(start))
        errors += line.Text + "\n";
    return errors;
}
} // namespace

TEST(AffixTable, ReadsARow)
{
    const auto recipe = AffixTableParser::TryParseRow(
        "burly,Unit, "
        "2.5,3,Suf/PREfix,1,0,,2,EnhancedStat,Self,MaxHealth,14,30,AdditionalStat,AllUnits,Attack,-5,12,,x\r");
    const ItemAffixRecipe expected{
        "burly",
        ItemCategoryType::Unit,
        ItemRarityType::Normal | ItemRarityType::Legendary,
        ItemAffixNamePosition::Prefix,
        3,
        2.5f,
        {{ItemAttributeType::EnhancedStat, ItemAttributeTarget::Self, StatType::MaxHealth, 14, 30, 10},
         {ItemAttributeType::AdditionalStat, ItemAttributeTarget::AllUnits, StatType::Attack, -5, 12, 10}}};
    EXPECT_EQ(recipe, expected);
}

TEST(AffixTable, LeavesOutBadRowsAndSaysWhy)
{
    const std::string_view text = "id,category,…\n"
                                  "good,Unit,1,1,,1,,,,EnhancedStat,Self,MaxHealth,1,2,\n"
                                  "\r\n"
                                  ",Unit,1,1,,1,,,,EnhancedStat,Self,MaxHealth,1,2,\n"
                                  "kind,unit,1,1,,1,,,,EnhancedStat,Self,MaxHealth,1,2,\n"
                                  "weight,Unit,a1,1,,1,,,,EnhancedStat,Self,MaxHealth,1,2,\n"
                                  "stat,Unit,1,1,,1,,,,EnhancedStat,Self,Beauty,1,2,\n"
                                  "plain,Unit,1,1,,1,,,,,\n"
                                  "short,Unit,1,1,,1,,,,EnhancedStat,Self,MaxHealth,1,2\n";
    AffixTable table;
    const std::string errors = ErrorsOf([&] { AffixTableParser::ParseCSVTable(table, text); });
    EXPECT_EQ(table.GetRecipesForCategory(ItemCategoryType::Unit).size(), 1u);
    EXPECT_TRUE(table.TryGet(ItemCategoryType::Unit, "good"));
    EXPECT_FALSE(table.TryGet(ItemCategoryType::Gorvald, "good"));
    for (const std::string message :
         {"Empty affixId! row: ,Unit", "Failed to parse item category! affix id: kind, item category: unit",
          "Failed to parse chance weight! affix id: weight, row: ",
          "Failed to parse stat type from details. affix id: stat, details: Beauty",
          "Affix has no valid attributes! affix id: plain", "Failed to parse affix row: short,"})
        EXPECT_NE(errors.find(message), std::string::npos) << message << "\nin:\n" << errors;
}

TEST(ItemDropTable, DrawsWhatTheLevelAllows)
{
    ItemDropTable table;
    const std::string errors = ErrorsOf([&] {
        ItemDropTableParser::ParseCSVTable(table,
                                           "header\nearly,Unit,1,1\nlater,Unit,8,3\nlast,Unit,100,5\nbad,Unit\n");
    });
    EXPECT_NE(errors.find("Failed to parse ItemDropTable row: bad,Unit"), std::string::npos);

    EXPECT_EQ(table.TryGetRandomResId(ItemCategoryType::Unit, 0), std::nullopt);
    EXPECT_EQ(table.TryGetRandomResId(ItemCategoryType::Building, 9), std::nullopt);
    EXPECT_EQ(table.TryGetRandomResId(ItemCategoryType::Unit, 1), "early");
    EXPECT_EQ(table.TryGetRandomResId(ItemCategoryType::Unit, 3, {"early"}), "later");
    EXPECT_EQ(table.TryGetRandomResId(ItemCategoryType::Unit, 3, {"early", "later"}), std::nullopt);
    int early = 0;
    constexpr int draws = 9000;
    for (int i = 0; i < draws; ++i) {
        const auto drawn = table.TryGetRandomResId(ItemCategoryType::Unit, 3);
        ASSERT_NE(drawn, "last");
        early += drawn == "early";
    }
    EXPECT_NEAR(early, draws / 9, 200);
}
