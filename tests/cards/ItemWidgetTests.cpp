#include "cards/ItemGame.h"
#include "cards/ItemTile.h"
#include "cards/ItemWords.h"
#include "cards/UIItemBadge.h"
#include "cards/UIItemCard.h"
#include "cards/deals/SellWindow.h"
#include "cards/loot/UILootPanel.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

using enum Data::ItemRarityType;

TEST_F(ItemGame, ARareItemIsTurnedOverBeforeItsCardOpens)
{
    Own(Unit, Elite, 3, "slug_needler");
    OpenMenu();
    const auto item = Profile->Inventory.AllItems(Unit).back();
    UIItemBadge& badge = AddUIItemBadge(*Canvas, "Badge", item, {.Identified = false});
    int presses = 0;
    badge.OnPressedBadge.Subscribe([&](const UIItemBadge&) { ++presses; });
    EXPECT_FALSE(Player.Find("Badge/Level").IsActive()) << "its back tells nothing";

    Player.Press("Badge");
    Player.Wait(0.5);
    EXPECT_TRUE(badge.IsIdentified());
    EXPECT_TRUE(Player.Find("Badge/Level").IsActive());
    EXPECT_FALSE(Player.TryFind("Card"));
    Player.Press("Badge");
    EXPECT_TRUE(Player.TryFind("Card"));
    EXPECT_EQ(presses, 2);
    Player.Wait(0.3);
    SavePicture("item_card");
    Player.Press(Key::Escape);
    Player.Wait(0.3);
    EXPECT_FALSE(Player.TryFind("Card"));
    EXPECT_EQ(StepsBack, 0) << "one press closes one thing";
}

TEST_F(ItemGame, ACardSaysWhatAnItemAboveTheLevelRequires)
{
    OpenMenu();
    Own(Unit, Normal, 6, "slug_needler");
    const ItemInstanceFactory factory(Library());
    const auto slug = factory.TryCreateSlug(Save().Inventory->Units->back());
    AddUIItemCard(*Canvas, *slug);
    EXPECT_EQ(Player.TextOf("Card/Lines/Scroll/Content/Requirement"), "Requires Player level 6 or higher.");
    Player.Find("Card").Destroy();
    AddUIItemCard(*Canvas, *slug, {.MaxLevel = 6});
    EXPECT_FALSE(Player.TryFind("Requirement"));
}

TEST_F(ItemGame, TheFirstGorvaldsCardNamesHisAbilities)
{
    OpenMenu();
    const auto gorvald = Profile->Inventory.AllItems(Gorvald).front();
    EXPECT_TRUE(gorvald->ItemDef.ChildrenIds.empty()) << "his are not stored";
    AddUIItemCard(*Canvas, *gorvald);
    EXPECT_NE(Player.TextOf("Content/Ability/Name"), "");
    Player.Wait(0.3);
    SavePicture("first_gorvald");
}

TEST_F(ItemGame, EveryPowerSaysInFiguresWhatItDoes)
{
    const ItemInstanceFactory items(Library());
    for (const auto& [id, record] : Library().GorvaldAbilities.AllPairs()) {
        const auto power = std::dynamic_pointer_cast<GorvaldAbilityItemInstance>(items.TryCreateItem(
            ItemDefGenerator(Library()).GenerateSpecificItem(Ability, Data::ItemRarityType::Normal, 3, id)));
        ASSERT_TRUE(power) << id;
        const std::vector<std::string> lines = ItemWords::FiguresOf(*power);
        EXPECT_EQ(lines.empty(), id == "cmda_drop_in") << id; // which brings all slugs there, and nothing else
        for (const std::string& line : lines)
            EXPECT_NE(line.find_first_of("123456789"), std::string::npos) << id << ": " << line;
        if (id == "cmda_flame_strike")
            EXPECT_NE(lines.front().find("% of Offense as fire damage every "), std::string::npos) << lines.front();
        if (id == "cmda_snow_day")
            EXPECT_EQ(lines[1], "-89% Attack Speed") << "who rests nine times as long";
    }
}

TEST_F(ItemGame, SellsOnceAndSaysWhenItCannot)
{
    Save().Loadouts = {{.UnitIds = {{Own(Unit, Legendary, 3, "slug_needler").InstanceId}}}};
    Own(Unit, Elite, 3, "slug_zoomer");
    OpenMenu();
    const int coins = Coins();
    const auto zoomer = Profile->Inventory.AllSlugs().Items().back();
    const auto needler = Profile->Inventory.AllSlugs().Items()[Profile->Inventory.AllSlugs().Count() - 2];

    ShowSellWindow(*Canvas, needler);
    Player.Wait(0.3);
    EXPECT_EQ(Player.TextOf("Deal/Sell"), "+600");
    EXPECT_TRUE(Player.TryFind("InTeam"));
    Player.Press("Deal/Sell");
    Player.Press("Deal/Sell");
    Player.Wait(0.5);
    EXPECT_EQ(Coins(), coins + 600);
    EXPECT_FALSE(Player.TryFind("Deal")) << "it closes when all is done";

    ShowSellWindow(*Canvas, zoomer);
    Player.Wait(0.3);
    EXPECT_FALSE(Player.TryFind("InTeam"));
    Operations->DeleteItem(*zoomer).Forget(); // elsewhere, meanwhile
    Player.Wait(0.1);
    Player.Press("Deal/Sell");
    Player.Wait(0.5);
    EXPECT_EQ(Coins(), coins + 600);
    EXPECT_TRUE(Player.Find("Deal/Problem").IsActive());
    Player.Press(Key::Escape);
    Player.Wait(0.5);
    EXPECT_FALSE(Player.TryFind("Deal"));
}

TEST_F(ItemGame, LootGoesFromCommonToRare)
{
    OpenMenu();
    const ItemDefinitionFactory definitions(Library());
    const auto made = [&](Data::ItemRarityType rarity, int level, const char* id) {
        return definitions.CreateNewItemDefInstance(Unit, rarity, level, id).ToItemInstanceData();
    };
    Profile::XResponseT received;
    received.CurrencyBasicReceived = {{.Amount = 10}, {.Amount = 15}};
    received.XpReceived = {{.XpReceived = 120, .NewLevel = 2}};
    received.ItemsReceived = {made(Elite, 1, "slug_needler"), made(Normal, 5, "slug_zoomer")};
    ShowLootWindow(*Canvas, received);
    Player.Wait(2.5);
    SavePicture("loot");

    std::string shown;
    for (const char* words : {"Text", "Name"})
        for (const Text* text : Player.Find("Loot/Panel").GetAllBelow<Text>())
            if (text->Object().Name == words && text->Object().Parent()->Name != "Level")
                shown += text->Get() + ", ";
    EXPECT_EQ(shown, "+25, +120, LVL 2, Zoomer, ") << "the rare one is covered";
    for (const bool isThere : {true, false}) { // first it is uncovered
        Player.Press("Loot/Continue");
        Player.Wait(0.5);
        EXPECT_EQ(Player.TryFind("Loot") != nullptr, isThere);
    }
}

TEST_F(ItemGame, WhoTapsOnSeesHisPrizeForASecond)
{
    OpenMenu();
    Profile::XResponseT received;
    received.ItemsReceived = {{ItemDefinitionFactory(Library())
                                   .CreateNewItemDefInstance(Unit, Elite, 2, "slug_needler")
                                   .ToItemInstanceData()}};
    ShowLootWindow(*Canvas, received);
    Player.Wait(0.3);
    const Vector2 next = Player.PlaceOf("Loot/Continue");
    constexpr double rhythm = 0.33;
    double seen = 0;
    for (int taps = 0; taps < 20 && Player.TryFind("Loot/Panel"); ++taps) {
        Player.PressAtOnce(next);
        Player.Wait(rhythm);
        seen += Player.TryFind("Loot/Panel/Item/Badge/Cover") ? 0 : rhythm;
    }
    EXPECT_GE(seen, 1);
    EXPECT_LE(seen, 2) << "then he gets on";
}

TEST_F(ItemGame, ASurpriseTurnsOverByItself)
{
    OpenMenu();
    Profile::XResponseT bought;
    bought.ItemsReceived = {{ItemDefinitionFactory(Library())
                                 .CreateNewItemDefInstance(Unit, Normal, 2, "slug_needler")
                                 .ToItemInstanceData()}};
    ShowLootWindow(*Canvas, bought, true);
    Player.Wait(0.6);
    EXPECT_FALSE(Player.Find("Loot/Panel/Item/Name").IsActive());
    Player.Wait(1.2);
    EXPECT_EQ(Player.TextOf("Loot/Panel/Item/Name"), "Needler");
    EXPECT_FALSE(Player.TryFind("Loot/Panel/Item/Badge/Cover"));
    Player.Press("Loot/Continue");
    Player.Wait(0.4);
    EXPECT_FALSE(Player.TryFind("Loot/Panel"));
}

TEST_F(ItemGame, ManyItemsStayAsLargeAsAFew)
{
    OpenMenu();
    Profile::XResponseT received{.CurrencyBasicReceived = {{{.Amount = 10}}}};
    received.ItemsReceived.emplace();
    for (const char* id : {"slug_needler", "slug_zoomer", "slug_mender", "slug_dotling"})
        received.ItemsReceived->push_back(
            ItemDefinitionFactory(Library()).CreateNewItemDefInstance(Unit, Normal, 2, id).ToItemInstanceData());
    received.ItemsReceived->push_back(ItemDefinitionFactory(Library())
                                          .CreateNewItemDefInstance(Gorvald, Normal, 2, "gorvald_boots")
                                          .ToItemInstanceData());
    ShowLootWindow(*Canvas, received);
    Player.Wait(3);
    SavePicture("loot_of_five");
    const SceneObject* before = nullptr;
    for (const auto& item : Player.Find("Loot/Panel").Children()) {
        EXPECT_EQ(item->LocalScale().X, 1) << item->Name;
        if (before && before->Rect()->AnchoredPosition().Y == item->Rect()->AnchoredPosition().Y)
            EXPECT_FLOAT_EQ(item->Rect()->AnchoredPosition().X - before->Rect()->AnchoredPosition().X,
                            (before->Rect()->Size().X + item->Rect()->Size().X) / 2)
                << "a Gorvald takes more room";
        before = item.get();
    }
}

TEST_F(ItemGame, AVictoryWithoutItemsSaysSo)
{
    OpenMenu();
    Profile::XResponseT received;
    received.XpReceived = {{.XpReceived = 120}};
    ShowLootWindow(*Canvas, received);
    Player.Wait(2);
    SavePicture("loot_without_items");
    EXPECT_EQ(Player.TextOf("Panel/Amount/Text"), "+0") << "coins";
    EXPECT_TRUE(Player.TryFind("Panel/NoItems"));
}

// A slug's badge has room for three of its stats, the others for all that are not nothing.
struct LargeItemGame : ItemGame {
    LargeItemGame() : ItemGame(1600, 720) {}
};
TEST_F(LargeItemGame, BadgesTellHowStrongAnItemIs)
{
    Own(Gorvald, Elite, 5, "gorvald_boots");
    Own(Building, Uncommon, 5);
    Own(Unit, Legendary, 5, "slug_boulderback");
    OpenMenu();
    const ItemInstanceFactory factory(Library());
    const auto gorvald = Profile->Inventory.AllGorvalds().Items().back();
    SceneObject& row = AddRow(*Canvas, "Row", 60);
    const auto count = [&](const std::shared_ptr<IItemInstance>& item) {
        UIItemBadge& badge = AddUIItemBadge(row, "Badge", item);
        return badge.Object().GetBelow<CanvasGroup>()->Object().Find("Stats")->Children().size();
    };
    EXPECT_EQ(count(gorvald), 7u);
    EXPECT_EQ(count(Profile->Inventory.AllBuildings().Items().back()), 5u);
    EXPECT_EQ(count(factory.TryCreateAbilityItemForGorvald(*gorvald, gorvald->EquippedAbilityIds.front())), 1u);
    EXPECT_EQ(count(Profile->Inventory.AllSlugs().Items().back()), 3u);
    AddUIItemBadge(row, "Badge", gorvald, {.Identified = false});
    Player.Wait(0.5);
    SavePicture("badges");
}

TEST_F(ItemGame, ABadgesActionsAreToldBeforeTheyHappen)
{
    using enum ItemContextualAction;
    Own(Unit, Elite, 3, "slug_needler");
    OpenMenu();
    const auto slug = Profile->Inventory.AllItems(Unit).back();
    UIItemBadge& badge =
        AddUIItemBadge(*Canvas, "Badge", slug, {.VisibleActions = Equip | Sell, .DisabledActions = Equip});
    std::string told;
    badge.OnAction.Subscribe([&](const ItemBadgeActionEvent& event) {
        told += std::to_string(static_cast<int>(event.Action));
        EXPECT_FALSE(Player.TryFind("Deal"));
    });
    Player.Wait(0.3);
    SavePicture("badge_actions");
    EXPECT_FALSE(Player.Find("Actions/Info").IsActive());
    Player.Press("Actions/Equip");
    Player.Press("Actions/Sell");
    EXPECT_EQ(told, "8") << "the other one is off";
    EXPECT_TRUE(Player.TryFind("Deal/Sell"));
}

TEST_F(ItemGame, TwoRaritiesFitOnAnOffer)
{
    OpenMenu();
    EXPECT_LT(AddRarityChip(*Canvas, Uncommon, Elite).Rect()->Size().X, 226);
}
