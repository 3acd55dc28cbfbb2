#include "data/forms/AIStrategyDataT.h"
#include "data/forms/IdList.h"
#include "data/forms/LocalSaveDataT.h"
#include "data/forms/ProfileModResponseT.h"

#include <gtest/gtest.h>

using namespace Data;

namespace
{
LocalSaveDataT FullSave()
{
    ItemInstanceDataT slug;
    slug.ResId = "unit_cat_infantry";
    slug.Level = 3;
    slug.Affixes.emplace().emplace_back().AttribQLevels = {9, 1};
    SavedLoadoutDataT loadout;
    loadout.GorvaldId = "";
    loadout.UnitIds = {"", "id"};

    LocalSaveDataT save;
    save.CompatVersion = 2;
    save.ShopCaravanPeriodIndex = 1LL << 40;
    save.CurrentCavernId = "cavern_earth";
    save.ShopCaravanIndexPurchases = {0, 3};
    save.Inventory.emplace().Units = {slug};
    save.Loadouts = {loadout};
    save.PlayerInformation.emplace();
    return save;
}
} // namespace

TEST(ObjectForm, ASaveComesBackWithAllItHeld)
{
    const auto save = DeserializeFromBinary<LocalSaveDataT>(SerializeToBinary(FullSave()));
    ASSERT_TRUE(save);
    EXPECT_EQ(save->CompatVersion, 2);
    EXPECT_EQ(save->ShopCaravanPeriodIndex, 1LL << 40);
    EXPECT_EQ(save->CurrentCavernId, "cavern_earth");
    EXPECT_EQ(save->ShopCaravanIndexPurchases, (std::vector{0, 3}));
    const ItemInstanceDataT& slug = save->Inventory->Units->at(0);
    EXPECT_EQ(slug.Rarity, ItemRarityType::Normal);
    EXPECT_EQ(slug.Affixes->at(0).AttribQLevels, (std::vector<std::uint8_t>{9, 1}));
    EXPECT_EQ(save->Loadouts->at(0).UnitIds, (std::vector<std::string>{"", "id"}));

    // Absent texts and nested records stay absent, an empty text stays a text, absent lists come back empty.
    EXPECT_EQ(save->CurrentRealmId, std::nullopt);
    EXPECT_EQ(save->Loadouts->at(0).GorvaldId, "");
    EXPECT_FALSE(save->OnlineAccount);
    EXPECT_FALSE(save->PlayerInformation->DisplayName);
    EXPECT_TRUE(save->NoShowTooltips && save->NoShowTooltips->empty());

    // Once read, it is written and read again without a changed byte.
    const Bytes bytes = SerializeToBinary(*save);
    EXPECT_EQ(SerializeToBinary(*DeserializeFromBinary<LocalSaveDataT>(bytes)), bytes);
}

TEST(ObjectForm, AChangeSetIsReadByItsRecord)
{
    Profile::ProfileModResponseT response;
    response.X.emplace().TutorialRewardQueueIncremented.emplace(3);
    response.X->XpReceived.emplace().emplace_back().NewXPTotal = 950;

    const Record<Profile::ProfileModResponse> record = ToRecord(response);
    EXPECT_EQ(record->Error(), 0);
    EXPECT_EQ(Len(record->X()->TutorialRewardQueueIncremented()), 3);
    EXPECT_EQ(At(record->X()->XpReceived(), 0)->NewXPTotal(), 950);
    EXPECT_EQ(record->X()->NodeCompleted(), nullptr);

    EXPECT_FALSE(UnPack<Profile::ProfileModResponseT>(*ToRecord(Profile::ProfileModResponseT())).X);
}

TEST(ObjectForm, MakesRecordsInMemory)
{
    const Record<AIStrategyData> strategy = ToRecord(AIStrategyDataT{.MinutesUntilStart = 2, .EconPriority = 0.5f});
    EXPECT_EQ(strategy->EconPriority(), 0.5f);
    EXPECT_EQ(strategy->AttackPriority(), 1);
}

TEST(IdList, HoldsEachIdOnce)
{
    IdList ids;
    Remove(ids, "zone_a");
    for (const char* id : {"zone_a", "zone_b", "zone_a"})
        AddOnce(ids, id);
    EXPECT_EQ(ids, (std::vector<std::string>{"zone_a", "zone_b"}));
    Remove(ids, "zone_a");
    EXPECT_FALSE(Contains(ids, "zone_a"));
}
