#include "profile/TestProfile.h"

#include "schema/design_generated.h"

namespace
{
using Response = ProfileInterface::Response;

class Operations : public ProfileTest
{
protected:
    ProfileInterface& Ask() { return Game->Interface; }
    ILocalProfile& Now() { return Game->Profile; }

    static Data::Record<Data::WorldZoneData> Zone(const std::string& fields)
    {
        return Read<Data::WorldZoneData>("WorldZoneData",
                                         R"({"CavernId": "c", "DropTableId": "droptable", )" + fields + "}");
    }
    std::string Wins() // of the cavern and its zones
    {
        return Format("grind {0}, boss {1}, zones {2} {3}", Now().NumberOfWonCavernGrindCount("c"),
                      Now().NumberOfWonCavernBossCount("c"), Now().NumberOfWonZoneCount("grind"),
                      Now().NumberOfWonZoneCount("boss"));
    }
};
} // namespace

TEST_F(Operations, DoNothingMoreWhenPressedTwiceInARow)
{
    const ItemInstanceDefinition old[] = {Give(Unit, "slug_dotling"), Give(Unit, "slug_dotling"),
                                          Give(Unit, "slug_dotling")};
    const ItemInstanceDefinition tower = NewItem(Building, "bldg_basic"), crafted = NewItem(Unit, "slug_cinder");
    GiveCoins(1000);
    struct Case {
        const char* What;
        std::function<Task<Response>()> Press;
        int CoinsAfter;
        std::int32_t SecondError;
    };
    for (const Case& c : {
             Case{"sell", [&] { return Ask().SellItem(old[0], 30); }, 1030, ProfileError::NotOwned},
             Case{"buy", [&] { return Ask().BuyItem(tower, 100, "shop"); }, 930, ProfileError::AlreadyOwned},
             Case{"craft", [&] { return Ask().CraftItem({old[1], old[2]}, crafted, 200); }, 730,
                  ProfileError::NotOwned},
             Case{"offer", [&] { return Ask().PurchaseShopOffer("", {old[0]}, {CurrencyType::Basic, 30}); }, 700,
                  ProfileError::AlreadyOwned},
         }) {
        const Task<Response> first = c.Press(), second = c.Press();
        Pass(9);
        EXPECT_FALSE(first.HasEnded()) << c.What;
        Pass(1);
        EXPECT_EQ(first.Value().Error, ProfileError::None) << c.What;
        EXPECT_EQ(second.Value().Error, c.SecondError) << c.What;
        EXPECT_FALSE(second.Value().X);
        Start();
        EXPECT_EQ(Coins(), c.CoinsAfter) << c.What;
    }
    EXPECT_EQ(Slugs(), 3u) << "the first one, the crafted one, and the one from the offer";
}

TEST_F(Operations, RefuseWhatCannotBe)
{
    const ItemInstanceDefinition slug = NewItem(Unit, "slug_dotling"), ability = NewItem(Ability, "cmda_flame_strike");
    GiveCoins(39);
    const auto dear = Zone(R"("ZoneId": "dear", "CurrencyToUnlock": 40)");
    const std::string before = *Files::Read(SavePath);
    struct Case {
        Task<Response> Refused;
        std::int32_t Error;
    };
    for (const Case& c : {Case{Ask().UnlockWorldZone(*dear), ProfileError::CurrencyBelowZonePrice},
                          {Ask().LockWorldZone(*dear), ProfileError::CurrencyBelowZonePrice},
                          {Ask().UnlockIsland("far", 1), ProfileError::NotEnoughCurrency},
                          {Ask().BuyItem(slug, 40, "shop"), ProfileError::NotEnoughCurrency},
                          {Ask().BuyItem(ability, 1, "shop"), ProfileError::CannotBeOwned},
                          {Ask().BuyLoot({}, 40, false), ProfileError::NotEnoughCurrency},
                          {Ask().SellItem(slug, 5), ProfileError::NotOwned},
                          {Ask().SellItem(Now().Inventory.AllSlugs()[0]->ItemDef, 5), ProfileError::NoFighterLeft},
                          {Ask().SellItem(Now().Inventory.AllGorvalds()[0]->ItemDef, 5), ProfileError::NoFighterLeft},
                          {Ask().CraftItem({slug}, ability, 1), ProfileError::NotOwned},
                          {Ask().ClaimCrownChest(0), ProfileError::NotOwned}}) {
        EXPECT_TRUE(c.Refused.HasEnded()) << "at once";
        EXPECT_EQ(c.Refused.Value().Error, c.Error);
    }
    EXPECT_EQ(*Files::Read(SavePath), before);
}

TEST_F(Operations, OpenTheWorldForAPrice)
{
    Finish(Ask().DebugGrantLoot({}, false));
    Game->Interface.HandleResponse({.X = Profile::XResponseT{.CurrencyPremiumReceived = {{{.Amount = 20}}}}});
    EXPECT_TRUE(Reported.Text.starts_with("got 50 coins; got ") && Reported.Text.ends_with("; got 20 gems; "))
        << Reported.Text;
    Reported.Text.clear();
    const auto gems = [this] { return Now().Inventory.CurrencyPremium().Value(); };

    Finish(Ask().UnlockIsland("island", 5));
    EXPECT_EQ(Finish(Ask().UnlockIsland("island", 5)).Error, ProfileError::AlreadyOwned);
    Finish(Ask().UnlockIsland("gift", 0));
    Finish(Ask().UnlockCavern("cavern", 7));
    Finish(Ask().UnlockRealm("realm", 0));
    EXPECT_EQ(gems(), 8);
    EXPECT_EQ(Reported.Text, "spent 5 gems; unlocked island; unlocked gift; spent 7 gems; unlocked cavern; "
                             "spent 0 gems; unlocked realm; ");
    Finish(Ask().PurchaseShopOffer("shop", {NewItem(Unit, "slug_dotling")}, {CurrencyType::Premium, 3}));
    Game->Interface.SetCavernVisited("realm");

    Start();
    EXPECT_EQ(gems(), 5);
    EXPECT_TRUE(Now().HasUnlockedIsland("gift") && Now().HasUnlockedIsland("island_interlands"));
    EXPECT_EQ(Now().CurrentIslandId().Value(), "gift");
    EXPECT_EQ(Now().CurrentCavernId().Value(), "cavern");
    EXPECT_EQ(Now().CurrentRealmId().Value(), "realm");
    EXPECT_EQ(Now().UnvisitedCavernIds(), std::vector<std::string>{"cavern"});
    EXPECT_EQ(Game->Save.Data().UnvisitedIslandIds, (std::vector<std::string>{"island", "gift"}));
}

// Each thing that screens show is changed once.
TEST_F(Operations, AreRememberedByTheNextGame)
{
    const auto shown = [this] {
        ILocalProfile& now = Now();
        std::string text =
            Format("level {0}, {1} XP, {2} first rewards, {3} crowns of {4}%; ", now.PlayerLevel(), now.PlayerXP(),
                   now.TutorialQueueIndex(), now.CrownChestProgress(), now.CrownChestProgressMagicFind());
        text += Format("{0} coins, {1} gems; ", Coins(), now.Inventory.CurrencyPremium().Value());
        for (const auto& where : {now.CurrentCavernId(), now.CurrentIslandId(), now.CurrentRealmId()})
            text += where.Value() + " ";
        for (const ILocalProfile::Ids& ids : {now.UnlockedCavernIds(), now.CompletedNodeIds()})
            for (const std::string& id : ids)
                text += id + " ";
        for (const auto& slug : now.Inventory.AllSlugs())
            text += slug->ItemDef.InstanceId + " ";
        return text + Wins();
    };
    const std::string before = shown();
    Finish(Ask().DebugGrantLoot({.ALevel = 3}, true));
    Game->Interface.HandleResponse({.X = Profile::XResponseT{.CurrencyPremiumReceived = {{{.Amount = 20}}}}});
    Finish(Ask().FinishMPQuickPlayMatch(1, {{LocalGameOverReasonType::Victory}, 100}, 30));
    Finish(Ask().FinishLevel(*Zone(R"("ZoneId": "grind", "Type": "Grind")"), 1, 0));
    Finish(Ask().UnlockIsland("island", 0));
    Finish(Ask().UnlockCavern("cavern", 0));
    Ask().SetCurrentCavernId("c");
    Ask().SetCurrentRealmId("realm");
    const std::string last = shown();
    EXPECT_NE(last, before);
    Start();
    EXPECT_EQ(shown(), last);
}

TEST_F(Operations, CountWonZonesUntilTheBossOpensTheNextCavern)
{
    const auto grind = Zone(R"("ZoneId": "grind", "Type": "Grind")");
    const auto boss = Zone(R"("ZoneId": "boss", "Type": "Boss", "CavernToUnlock": "next", "CurrencyToUnlock": 40)");
    Finish(Ask().FinishLevel(*grind, 1, 0));
    const Response second = Finish(Ask().FinishLevel(*grind, 1, 0));
    EXPECT_EQ(second.X->ItemsReceived->size(), 1u);
    EXPECT_EQ(second.X->XpReceived->front().NewXPTotal, 60);
    Start();
    EXPECT_EQ(Wins(), "grind 2, boss 0, zones 2 0");
    EXPECT_TRUE(Now().HasCompletedNodeId("grind"));

    Finish(Ask().UnlockWorldZone(*boss));
    EXPECT_TRUE(Now().HasUnlockedWorldZone("boss"));
    Finish(Ask().FinishLevel(*boss, 1, 0));
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Wins(), "grind 0, boss 1, zones 2 1");
        EXPECT_FALSE(Now().HasUnlockedWorldZone("boss"));
        EXPECT_TRUE(Now().HasCompletedNodeId("boss"));
        EXPECT_TRUE(Now().HasUnlockedWorldCavern("next") && Now().IsUnvisitedCavernId("next"));
        Start();
    }
    Finish(Ask().LockWorldZone(*boss));
    EXPECT_FALSE(Now().HasCompletedNodeId("boss")) << "it has to be won again";
}

TEST_F(Operations, CountAWinForEachEntryOfItsPlace)
{
    auto& wins = Game->Save.Data().WorldProgression.emplace();
    wins.CavernDatas = {{"c", 5, 1}, {"other", 7, 0}, {"c", 2, 0}}; // as only a save made by hand has them
    wins.ZoneDatas = {{"grind", 8}, {"grind", 3}};
    Finish(Ask().FinishLevel(*Zone(R"("ZoneId": "grind", "Type": "Grind")"), 1, 0));
    EXPECT_EQ(Wins(), "grind 3, boss 0, zones 4 0") << "the last entry is the one that counts";
    const auto& caverns = *wins.CavernDatas;
    EXPECT_EQ(std::tuple(caverns[0].GrindCount, caverns[1].GrindCount, wins.ZoneDatas->front().GrindCount),
              std::tuple(6, 7, 9));
}

TEST_F(Operations, RewardAWonLevel)
{
    const auto level = Read<Data::LevelSetupData>("LevelSetupData", R"({"LevelId": "stage",
        "FirstTimeRewards": [{"Category": "Building", "Rarity": "Normal", "ResId": "bldg_snowglobe"}]})");
    const auto island = Read<Data::IslandData>("IslandData", R"({"DropTableId": "droptable"})");
    EXPECT_FALSE(Finish(Ask().FinishLevel(true, *island, *level, 1, 0, false)).X->NodeCompleted);
    EXPECT_FALSE(Now().HasCompletedNodeId("stage"));
    EXPECT_EQ(Now().Inventory.AllBuildings()[0]->ItemDef.ResourceId, "bldg_snowglobe");
    EXPECT_EQ(Now().TutorialQueueIndex(), 1);

    Finish(Ask().FinishLevel(false, *island, *level, 1, 0, true));
    EXPECT_EQ(Now().LatestCompletedNodeId().Value(), "stage");
    EXPECT_EQ(Now().Inventory.AllBuildings().Count(), 1u) << "the first reward comes once";
    EXPECT_TRUE(Finish(Ask().FailLevel(*level, 0)).X);
    Finish(Ask().FinishPartyLevel(*island, *level, 1, 0));
    EXPECT_EQ(Now().CrownChestProgress(), 1) << "for who wins it with a friend";
}

TEST_F(Operations, GiveLootForItsPrice)
{
    GiveCoins(200);
    const Response bought = Finish(Ask().BuyLoot({}, 200, false));
    EXPECT_EQ(Coins(), bought.X->CurrencyBasicReceived->front().Amount);
}

TEST_F(Operations, FillTheCrownChestByWinsOnline)
{
    using enum LocalGameOverReasonType;
    for (const LocalGameOverReasonType end : {Victory, Loss, OpponentForfeit})
        Finish(Ask().FinishMPQuickPlayMatch(1, {{end}, 100}, 30));
    Start();
    EXPECT_EQ(Now().CrownChestProgress(), 2);
    EXPECT_EQ(Now().CrownChestProgressMagicFind(), 60);

    const Task<Response> claim = Ask().ClaimCrownChest(60), again = Ask().ClaimCrownChest(60);
    Pass(100);
    EXPECT_EQ(claim.Value().X->ItemsReceived->size(), 3u);
    EXPECT_EQ(again.Value().Error, ProfileError::NotOwned);
    EXPECT_EQ(Now().CrownChestProgress() + Now().CrownChestProgressMagicFind(), 0);
}

TEST_F(Operations, RaiseThePlayerByOneLevelAtATime)
{
    struct Case {
        int Given, Level, NextLevelXP;
    };
    for (const Case& c : {Case{49, 1, 50}, {1, 2, 100}, {10000, 3, 200}, {0, 4, 350}, {0, 5, 600}}) {
        Ask().DebugGiveXP(c.Given);
        Pass(10);
        EXPECT_EQ(Now().PlayerLevel(), c.Level);
        EXPECT_EQ(Now().NextLevelXP(), c.NextLevelXP);
    }
    for (int level = 5; level < 25; ++level)
        Ask().DebugGiveXP(50000); // all at once: none is lost
    Pass(10);
    EXPECT_EQ(Now().PlayerXP(), 1'010'050);
    EXPECT_EQ(Now().PlayerLevel(), 20);
    EXPECT_EQ(Now().NextLevelXP(), 0);
    EXPECT_TRUE(Reported.Text.ends_with("level 19; level 20; "));
}

TEST_F(Operations, PutSlugsIntoABuildingAsLongAsItHasRoom)
{
    Give(Unit, "slug_dotling");
    Give(Building, "bldg_basic");
    const auto building = Now().Inventory.AllBuildings()[0];
    const auto slugs = Now().Inventory.AllSlugs().Items();
    building->Slots = 1;
    const Task<Response> first = Ask().EquipSlugIntoBuilding(building, *slugs[0]),
                         second = Ask().EquipSlugIntoBuilding(building, *slugs[1]);
    Pass(10);
    EXPECT_EQ(first.Value().Error, ProfileError::None);
    EXPECT_EQ(second.Value().Error, ProfileError::NoFreeSlugSlot);
    EXPECT_EQ(building->EquippedSlugIds, std::vector{slugs[0]->ItemDef.InstanceId});

    Finish(Ask().SellItem(slugs[0]->ItemDef, 1));
    EXPECT_TRUE(building->EquippedSlugIds.empty());
    Start();
    EXPECT_TRUE(Now().Inventory.AllBuildings()[0]->EquippedSlugIds.empty());
}

TEST_F(Operations, CountCaravanPurchasesByOffer)
{
    GiveCoins(100);
    for (int i = 0; i < 2; ++i)
        Finish(Ask().PurchaseCaravanOffer({NewItem(Unit, "slug_dotling")}, 10, 2));
    EXPECT_EQ(Game->Save.Data().ShopCaravanIndexPurchases, (std::vector{0, 0, 2}));
    EXPECT_EQ(Coins(), 80);
}

TEST_F(Operations, RefuseAnOfferThatThereCannotBe)
{
    const Task<Response> purchase = Ask().PurchaseCaravanOffer({NewItem(Unit, "slug_dotling")}, 0, -1);
    Pass(10);
    EXPECT_THROW(purchase.Value(), std::out_of_range);
    EXPECT_EQ(Slugs(), 1u);
}

TEST_F(Operations, ChangeTheAbilitiesOfAGorvald)
{
    const std::shared_ptr<GorvaldItemInstance> gorvald = Now().Inventory.AllGorvalds()[0];
    const std::string first = gorvald->EquippedAbilityIds.front();
    Ask().EquipAbilityIntoGorvald({"cmda_new", gorvald->ItemDef.InstanceId});
    Ask().RemoveAbilityFromGorvald({first, gorvald->ItemDef.InstanceId});
    EXPECT_EQ(std::ranges::count(gorvald->EquippedAbilityIds, first), 0);
    Start();
    EXPECT_EQ(Now().Inventory.AllGorvalds()[0]->EquippedAbilityIds, gorvald->EquippedAbilityIds);
    EXPECT_EQ(gorvald->EquippedAbilityIds.back(), "cmda_new");
}

TEST_F(Operations, BeginAnewUnderOpenScreens)
{
    Give(Unit, "slug_dotling");
    GiveCoins(30);
    Finish(Ask().CompleteNode("stage"));
    std::vector<int> coins;
    Now().Inventory.CurrencyBasic().Subscribe([&coins](int amount) { coins.push_back(amount); });
    std::size_t removed = 0;
    Now().Inventory.OnItemRemoved().Subscribe([&removed] { ++removed; });
    Ask().DebugResetSave();
    EXPECT_EQ(coins, (std::vector{30, 0}));
    EXPECT_EQ(removed, 3u) << "two slugs and a Gorvald";
    EXPECT_EQ(Slugs(), 1u);
    EXPECT_TRUE(Now().CompletedNodeIds().empty() && Now().LatestCompletedNodeId().Value().empty());
}

// A won battle is not lost because the game is closed or killed at once.
TEST_F(Operations, AreOnTheDiskBeforeAnybodyWaits)
{
    Ask().DebugGiveCurrency(70);
    Ask().FinishMPQuickPlayMatch(1, {{LocalGameOverReasonType::Victory}, 100}, 0).Forget();
    EXPECT_EQ(ReadSave(*Files::Read(SavePath)).Record.BasicCurrency, 70 + 50);
    Start();
    EXPECT_EQ(Coins(), 70 + 50);
    EXPECT_EQ(Now().CrownChestProgress(), 1);
}
