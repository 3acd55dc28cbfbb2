/*
 * Checks what a player receives after battles, from chests and from the queue for new players, and
 * what items cost. The Rewards fixture builds a generator on the real content and on a Player
 * whose fields a test can change between calls. Most results are squeezed by Sum into a short text
 * of item count, currency and experience. Prices are tested without the fixture, as the appraiser
 * needs no library.
 */
#include "data/ContentFolder.h"
#include "data/json/JsonRecords.h"
#include "items/prices/ItemAppraiser.h"
#include "items/rewards/LocalRewardGenerator.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

#include <set>

namespace
{
constexpr auto Unit = Data::ItemCategoryType::Unit;
constexpr auto Gorvald = Data::ItemCategoryType::Gorvald;
constexpr auto Building = Data::ItemCategoryType::Building;
constexpr auto Normal = Data::ItemRarityType::Normal;
constexpr auto Uncommon = Data::ItemRarityType::Uncommon;
constexpr auto Elite = Data::ItemRarityType::Elite;
constexpr auto Legendary = Data::ItemRarityType::Legendary;

// A profile with plain fields, by default at level 1 with 0 of 1000 experience. The boss count is
// the same for whatever boss is asked about.
struct Player final : IRewardProfile {
    int Level = 1, XP = 0, NextXP = 1000, QueueIndex = 0, BossesWon = 0;
    int PlayerLevel() const override { return Level; }
    int PlayerXP() const override { return XP; }
    int NextLevelXP() const override { return NextXP; }
    int TutorialQueueIndex() const override { return QueueIndex; }
    int NumberOfWonCavernBossCount(std::string_view) const override { return BossesWon; }
};

class Rewards : public testing::Test
{
protected:
    template <class Record>
    Data::Record<Record> Read(const std::string& type, const std::string& json)
    {
        // The type name also serves as the name of the record, as the tests have no file to name.
        return Data::JsonRecords(Content.SchemaFolder()).Read<Record>(type, json, type);
    }

    // "items/currency", then the experience if there is any.
    static std::string Sum(const Profile::XResponseT& rewards)
    {
        // A list that is absent counts as 0, so "0/0" means that nothing was given at all. Of the
        // currency and the experience only the first entry is read.
        std::string text =
            std::to_string(rewards.ItemsReceived ? rewards.ItemsReceived->size() : 0) + "/" +
            std::to_string(rewards.CurrencyBasicReceived ? rewards.CurrencyBasicReceived->at(0).Amount : 0);
        if (rewards.XpReceived)
            text += " +" + std::to_string(rewards.XpReceived->at(0).XpReceived);
        return text;
    }

    Data::ContentFolder Content = Data::ContentFolder::FromEnvironment();
    std::unique_ptr<Data::QvDataLibrary> Library = Data::LoadLibrary(Content);
    // The generator is built from the player and the library, so both must be declared before it.
    // Tests change the winner afterwards and the generator sees the new values.
    Player Winner;
    LocalRewardGenerator Generator{Winner, *Library};
    Data::Record<Data::IslandData> Island = Read<Data::IslandData>("IslandData", R"({"DropTableId": "droptable"})");
};
} // namespace

TEST_F(Rewards, DependOnTheBattle)
{
    const auto normal = Read<Data::LevelSetupData>("LevelSetupData", "{}");
    const auto boss = Read<Data::LevelSetupData>("LevelSetupData", R"({"Type": "Boss"})");
    // Currency is 50 times the level of the battle and experience 20 + 10 times the level, so
    // level 3 gives 150 and 50. A boss gives three times the currency and a second item, which is
    // Legendary.
    EXPECT_EQ(Sum(Generator.GenerateWorldZoneWinRewards(3, *Island, *normal, 0)), "1/150 +50");
    const Profile::XResponseT won = Generator.GenerateWorldZoneWinRewards(3, *Island, *boss, 0);
    EXPECT_EQ(Sum(won), "2/450 +50");
    EXPECT_EQ(won.ItemsReceived->back().Rarity, Legendary);
    EXPECT_EQ(won.TutorialRewardQueueIncremented->size(), 2u);
    EXPECT_EQ(Sum(Generator.GenerateCrownChestRewards(2, 0)), "3/100");

    const auto zone = Read<Data::WorldZoneData>("WorldZoneData", R"({"Type": "Boss", "DropTableId": "droptable"})");
    EXPECT_EQ(Sum(Generator.GenerateWorldZoneWinRewards(3, *zone, 0)), "2/450 +50");
    // Once the boss of the zone has been beaten, the zone pays like a normal one.
    Winner.BossesWon = 1;
    EXPECT_EQ(Sum(Generator.GenerateWorldZoneWinRewards(3, *zone, 0)), "1/150 +50");

    using enum LocalGameOverReasonType;
    // A loss after a full minute pays in full for level 7: 7 * 50 = 350 and 20 + 70 = 90. The
    // battle that the opponent left after 59.5 seconds pays only what level 3 would, and the
    // player's own forfeit pays nothing, however long it lasted.
    EXPECT_EQ(Sum(Generator.GenerateMPQuickplayRewards(7, {{Loss}, 60}, 0)), "1/350 +90");
    EXPECT_EQ(Sum(Generator.GenerateMPQuickplayRewards(7, {{OpponentForfeit}, 59.5f}, 0)), "1/150 +50");
    EXPECT_EQ(Sum(Generator.GenerateMPQuickplayRewards(7, {{Forfeit}, 600}, 0)), "0/0");
}

TEST_F(Rewards, AreNeverTwoOfAKindInOneChest)
{
    for (int chest = 0; chest < 300; ++chest) {
        const Profile::XResponseT loot = Generator.GenerateCrownChestRewards(3 + chest % 5, 0);
        std::set<std::string> kinds;
        // The insertion fails for a kind that the chest already holds, so the test names the item
        // that came twice.
        for (const auto& item : *loot.ItemsReceived)
            EXPECT_TRUE(kinds.insert(*item.ResId).second) << *item.ResId;
    }
}

TEST_F(Rewards, ComeFromTheTableOfTheLevelBeforeThatOfTheIsland)
{
    // The new table holds a single item, so any other result would have to come from the island's
    // table. Five wins make a lucky hit there unlikely.
    Library->ItemDropTables["own"].Add({"gorvald_boots", Gorvald, 0, 1});
    const auto level = Read<Data::LevelSetupData>("LevelSetupData", R"({"DropTableId": "own"})");
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(Generator.GenerateWorldZoneWinRewards(3, *Island, *level, 0).ItemsReceived->at(0).ResId,
                  "gorvald_boots");
}

TEST_F(Rewards, OfAFirstWinAreThoseThatTheLevelNames)
{
    const auto level = Read<Data::LevelSetupData>("LevelSetupData", R"({"Type": "Boss", "FirstTimeRewards": [
        {"Category": "Building", "Rarity": "Elite", "Level": 2, "ResId": "bldg_lobber"}, {"Category": "Gorvald"}]})");
    const Profile::XResponseT rewards = Generator.GenerateWorldZoneFirstTimeWinRewards(4, *Island, *level, 0);
    // Only the two named items come, with no currency and no extra item for the boss; the
    // experience is 20 + 4 * 10.
    EXPECT_EQ(Sum(rewards), "2/0 +60");
    const Data::ItemInstanceDataT& tower = rewards.ItemsReceived->front();
    // Whatever the entry states is kept as it is, even level 2 in a battle of level 4.
    EXPECT_EQ(std::tuple(tower.Category, tower.Rarity, tower.Level, *tower.ResId),
              std::tuple(Building, Elite, 2, "bldg_lobber"));
    const Data::ItemInstanceDataT& gorvald = rewards.ItemsReceived->back();
    // The second entry names only a category, so the level is taken from the battle, a rarity is
    // rolled and the gorvald gets abilities.
    EXPECT_EQ(gorvald.Level, 4);
    EXPECT_NE(gorvald.Rarity, Data::ItemRarityType{});
    EXPECT_FALSE(gorvald.ChildrenIds->empty());
}

TEST_F(Rewards, TeachLessFarBelowTheOwnLevel)
{
    struct Case {
        int Player, Battle, XP;
    };
    // A battle at or above the player's level gives the full 20 + 10 times its level: 70 for level
    // 5 and 100 for level 8. Two levels below gives half of 50, and four below a quarter of 30,
    // cut from 7.5 to 7.
    for (const Case c : {Case{5, 5, 70}, {5, 8, 100}, {5, 3, 25}, {5, 1, 7}}) {
        Winner.Level = c.Player;
        Winner.XP = 900;
        const auto gain = Generator.GenerateDebugRewards({.ALevel = c.Battle}, true).XpReceived->at(0);
        EXPECT_EQ(gain.XpReceived, c.XP);
        EXPECT_EQ(gain.NewXPTotal, 900 + c.XP);
        // With 900 of 1000 experience, only the gain of 100 reaches the next level exactly. A new
        // level of 0 means that the player did not rise, and the total is not reset by rising.
        EXPECT_EQ(gain.NewLevel, c.XP >= 100 ? 6 : 0);
    }
    Winner.Level = 20;
    // At level 20 there is no experience entry at all, even for a battle of the same level.
    EXPECT_FALSE(Generator.GenerateDebugRewards({.ALevel = 20}, true).XpReceived);
}

TEST_F(Rewards, ComeInAFixedOrderForNewPlayers)
{
    const LootGenerator loot(*Library);
    const auto next = [&](int index, LootDropSize size) {
        return loot.GenerateQueuedLootDrop({.ALevel = 3, .Size = size, .GivesStandardCurrency = false}, index);
    };
    const LootDrop first = next(0, LootDropSize::Small);
    ASSERT_EQ(first.Items.size(), 1u);
    EXPECT_EQ(first.Items[0].ResourceId, "bldg_basic");
    // The first queued item is fixed at level 1, although the drop is asked for at level 3.
    EXPECT_EQ(first.Items[0].ItemLevel, 1);
    EXPECT_EQ(first.StandardCurrency, 0);

    const LootDrop later = next(5, LootDropSize::Medium);
    ASSERT_EQ(later.Items.size(), 2u);
    EXPECT_EQ(std::pair(later.Items[0].ItemCategory, later.Items[0].ItemRarity), std::pair(Unit, Elite));
    EXPECT_EQ(later.Items[1].ItemCategory, Gorvald);
    // The index is written as the six first entries, seven rounds of 15, and 11 steps into the
    // next round, which makes 122. The queue thus has to go on repeating long after its start.
    EXPECT_EQ(next(6 + 15 * 7 + 11, LootDropSize::Small).Items[0].ItemRarity, Elite);
}

TEST(Appraiser, PricesItemsByLevelRarityAndAffixes)
{
    using enum CurrencyType;
    struct Case {
        Data::ItemRarityType Rarity;
        int Level, Quality;
        CurrencyType Currency;
        float Multiplier;
        int Price, SellPrice;
    };
    // Premium prices are a twentieth of the basic ones: 670 / 20 = 33.5 gives 33. Selling brings
    // 30%, with basic amounts cut to steps of 5: 201 becomes 200 and 85.5 becomes 85. No price
    // falls below 5 basic or 1 premium, as the items of level 0 show.
    for (const Case& c : {Case{Elite, 3, 12, Basic, 1, 670, 200},
                          {Elite, 3, 12, Premium, 1, 33, 9},
                          {Normal, 1, 0, Basic, 1, 100, 30},
                          {Uncommon, 2, 5, Basic, 0.9f, 285, 85},
                          {Normal, 0, 0, Basic, 1, 5, 5},
                          {Normal, 0, 0, Premium, 1, 1, 1}}) {
        ItemInstanceDefinition item{.ItemRarity = c.Rarity, .ItemLevel = c.Level};
        // The quality is split over two affixes, 5 into 2 and 3, so the price has to take the sum
        // over all affixes and not just the first.
        for (const int quality : {c.Quality / 2, c.Quality - c.Quality / 2})
            item.Affixes.push_back({.Attributes = {{.QLevel = quality}}});
        EXPECT_EQ(ItemAppraiser::AppraiseItemPurchaseValue(item, c.Currency, c.Multiplier).Cost, c.Price);
        EXPECT_EQ(ItemAppraiser::AppraiseItemSellValue(item, c.Currency, c.Multiplier).Cost, c.SellPrice);
    }
    // A recipe can be priced before it is rolled, from its lowest rarity and its range of levels
    // instead of those of a finished item.
    const RolledItemRecipe gamble{.MinItemRarity = Uncommon, .ItemGenContext = {.MinItemLevel = 2, .MaxItemLevel = 4}};
    EXPECT_EQ(ItemAppraiser::AppraiseItemPurchaseValue(gamble, Basic), (PurchasePrice{Basic, 665}));
}
