/*
 * Checks how a player's saved loadouts follow what he owns. The fixture fills the first loadout in
 * part; the tests then give, delete and save items through Game->Interface and read the outcome
 * from LoadoutManager, the inventory or the save. Pass lets time go by for what is not done at
 * once, and Start comes before the checks of what has lasted in the save. The last two tests use
 * the same fixture for change notifications and for hints that stay hidden.
 */
#include "profile/TestProfile.h"

#include "profile/LoadoutManager.h"
#include "profile/ProfileNotifications.h"
#include "profile/TooltipPersistenceManager.h"

namespace
{
// A player with two slugs of one kind, one of another, and two towers of one kind.
class Loadouts : public ProfileTest
{
protected:
    Loadouts()
    {
        for (const char* slug : {"unit_cat_infantry", "slug_dotling"}) // the first one is there already
            Give(Unit, slug);
        for (int i = 0; i < 2; ++i)
            Give(Building, "bldg_basic");
        Data::SavedLoadoutDataT saved{.GorvaldId = Owned().AllGorvalds()[0]->ItemDef.InstanceId};
        // An empty id leaves its slot free, so the units stand in slots 0 and 2 with a gap between
        // them, and the tower in slot 1.
        saved.UnitIds = {{Slug(0)->ItemDef.InstanceId, "", Slug(1)->ItemDef.InstanceId}};
        saved.TowerIds = {{"", Owned().AllBuildings()[0]->ItemDef.InstanceId}};
        Game->Interface.SaveLoadout(0, PlayerItemLoadout(saved, Owned(), Items)).Forget();
    }

    ILocalInventory& Owned() { return Game->Profile.Inventory; }
    std::shared_ptr<SlugItemInstance> Slug(std::size_t place) { return Owned().AllSlugs()[place]; }
    // An argument such as *Slug(0) comes from a temporary pointer that lives until this call
    // returns, so the item outlasts its removal from the inventory.
    void Lose(const IItemInstance& item)
    {
        Game->Interface.DeleteItem(item).Forget();
        Pass(10);
    }

    // Writes a list as text, with a dash for an empty slot and a space after each entry, so that
    // one comparison covers kinds, gaps and order.
    static std::string Kinds(const std::vector<LoadoutManager::Item>& items)
    {
        std::string text;
        for (const auto& item : items)
            text += (item ? item->ItemDef.ResourceId : "-") + " ";
        return text;
    }

    const ItemInstanceFactory Items{Library()};
};
} // namespace

TEST_F(Loadouts, OfferWhatFitsIntoASlot)
{
    const LoadoutManager manager(Game->Interface, Game->Profile, Items);
    const PlayerItemLoadout& loadout = *manager.CurrentPlayerLoadout.Value();
    struct Case {
        LoadoutItemType Type;
        int Slot;
        const char* Equipped;
        const char* Unequipped;
        LoadoutManager::Item InSlot;
    };
    // With unit slot 0 chosen, the slug in it counts among the unequipped ones, beside
    // slug_dotling. The free slot 1 takes nothing out, so both infantry slugs stay equipped and
    // ItemInSlot is null.
    for (const Case& c : {
             Case{LoadoutItemType::Gorvald, 0, "gorvald_boots_training ", "", Owned().AllGorvalds()[0]},
             Case{LoadoutItemType::Unit, 0, "unit_cat_infantry - - ", "slug_dotling unit_cat_infantry ", Slug(0)},
             Case{LoadoutItemType::Unit, 1, "unit_cat_infantry - unit_cat_infantry - ", "slug_dotling ", nullptr},
             Case{LoadoutItemType::Tower, 0, "bldg_basic bldg_basic ", "", nullptr},
             Case{LoadoutItemType::Tower, 1, "bldg_basic ", "bldg_basic ", Owned().AllBuildings()[0]},
         }) {
        const LoadoutManager::ItemCollection items = manager.GetInventoryList(loadout, c.Type, c.Slot);
        EXPECT_EQ(Kinds(items.Equipped), c.Equipped);
        EXPECT_EQ(Kinds(items.Unequipped), c.Unequipped);
        EXPECT_EQ(items.ItemInSlot, c.InSlot);
    }
}

TEST_F(Loadouts, HaveRoomForAKindThatTheyLack)
{
    LoadoutManager manager(Game->Interface, Game->Profile, Items);
    EXPECT_TRUE(manager.IsInCurrentLoadout(*Slug(0)));
    EXPECT_TRUE(manager.HasOpenSlotAndEquippableUnitInCurrentLoadout());
    // Three of the four slots are taken now. One is still free, but no kind is left that the
    // loadout lacks.
    manager.CurrentPlayerLoadout.Value()->Slugs.TryAdd(Slug(2));
    EXPECT_FALSE(manager.HasOpenSlotAndEquippableUnitInCurrentLoadout()) << "it has both kinds";
    Give(Unit, "slug_cinder");
    EXPECT_TRUE(manager.HasOpenSlotAndEquippableUnitInCurrentLoadout());
    const int level = Game->Profile.PlayerLevel();
    Game->Profile.SetPlayerLevel(0);
    EXPECT_FALSE(manager.HasOpenSlotAndEquippableUnitInCurrentLoadout()) << "nobody could wear it yet";
    Game->Profile.SetPlayerLevel(level);
    // The level is back and the new kind still missing, but with room for three the loadout is
    // full, so only the lack of a slot can make this false.
    manager.CurrentPlayerLoadout.Value()->MaxUnitEquip = 3;
    EXPECT_FALSE(manager.HasOpenSlotAndEquippableUnitInCurrentLoadout());
}

TEST_F(Loadouts, ForgetWhatWasSoldForGood)
{
    LoadoutManager manager(Game->Interface, Game->Profile, Items);
    // Subscribing calls back at once with the present loadout, which brings the count to 0. The
    // three losses then make 3.
    int changes = -1; // the first is what is there
    manager.CurrentPlayerLoadout.Subscribe([&] { ++changes; });
    const std::shared_ptr<PlayerItemLoadout> loadout = manager.CurrentPlayerLoadout.Value();
    // Remembered as an id, because the places in AllSlugs shift once the first slug is gone.
    const std::string kept = Slug(1)->ItemDef.InstanceId;
    Lose(*Slug(0));
    Lose(*loadout->Gorvald);
    Lose(*Owned().AllBuildings()[0]);
    EXPECT_EQ(changes, 3);
    EXPECT_FALSE(loadout->Gorvald);
    EXPECT_EQ(loadout->GorvaldAbilities.NumEquipped() + loadout->Buildings.NumEquipped(), 0);
    // The slug that is left keeps its slot 2 and does not move up into the gap.
    EXPECT_EQ(loadout->Slugs.ItemAt(2)->ItemDef.InstanceId, kept);

    for (int i = 0; i < 2; ++i) { // also after the screen has written it back
        // Fetched anew in each round, as Start comes between the two.
        const Data::SavedLoadoutDataT& saved = Owned().Loadouts.AllSavedLoadouts()[0];
        EXPECT_EQ(saved.GorvaldId, "");
        // Joined together, the three ids equal the kept one only if the other two are empty.
        EXPECT_EQ(saved.UnitIds->at(0) + saved.UnitIds->at(1) + saved.UnitIds->at(2), kept);
        EXPECT_EQ(saved.TowerIds->at(1), "");
        manager.SaveLoadout(loadout).Forget();
        Start();
    }
}

TEST_F(Loadouts, GetWhatTheyLackToFightAtTheStart)
{
    PlayerItemLoadout towers;
    // Only a tower, and in slot 1, so that the filling can be seen to add a gorvald and a unit
    // without moving what is there.
    towers.Buildings.Set(Owned().AllBuildings()[0], 1);
    Game->Interface.SaveLoadout(0, towers).Forget();
    Game->Interface.SaveFirstLoadout();
    const Data::SavedLoadoutDataT& saved = Owned().Loadouts.AllSavedLoadouts()[0];
    EXPECT_EQ(saved.GorvaldId, Owned().AllGorvalds()[0]->ItemDef.InstanceId);
    EXPECT_EQ(saved.UnitIds->at(0), Slug(0)->ItemDef.InstanceId);
    EXPECT_EQ(saved.TowerIds->at(1), Owned().AllBuildings()[0]->ItemDef.InstanceId);

    ItemInstanceDefinition strong = NewItem(Unit, "slug_dotling");
    strong.ItemLevel = 9;
    Game->Interface.DebugGiveItem(strong);
    Pass(10);
    // All weaker slugs at the front go, among them the one just saved, so the loadout lacks a unit
    // again and the strong one comes first.
    while (Slug(0)->ItemDef.ItemLevel < 9)
        Lose(*Slug(0));
    Give(Unit, "slug_dotling");
    Game->Interface.SaveFirstLoadout();
    // The reference still shows the first loadout, now after the second filling.
    EXPECT_EQ(saved.UnitIds->at(0), Slug(1)->ItemDef.InstanceId) << "the first one is above the level";
}

TEST_F(Loadouts, StandInTheSaveByTheirPlace)
{
    std::string changed;
    Game->Profile.Inventory.Loadouts.OnLoadoutChanged().Subscribe(
        [&](const LoadoutChange& change) { changed += std::to_string(change.LoadoutIndex); });
    // Only place 3 is accepted; 4 and -1 must neither be stored nor announced.
    for (const int place : {3, 4, -1})
        Game->Interface.SaveLoadout(place, PlayerItemLoadout()).Forget();
    EXPECT_EQ(changed, "3");
    Start();
    // Saving at place 3 makes the list four long. The places between are filled with empty
    // loadouts, and the first keeps its four unit slots.
    ASSERT_EQ(Owned().Loadouts.AllSavedLoadouts().size(), 4u);
    EXPECT_TRUE(Owned().Loadouts.AllSavedLoadouts()[1].UnitIds->empty());
    EXPECT_EQ(Owned().Loadouts.AllSavedLoadouts()[0].UnitIds->size(), 4u);
}

TEST_F(Loadouts, AndAllElseTellScreensOfChangesOnly)
{
    ProfileNotifications notifications(Game->Profile);
    std::string heard;
    notifications.OnSlugInventoryChanged.Subscribe([&] { heard += "slugs "; });
    notifications.OnBuildingInventoryChanged.Subscribe([&] { heard += "buildings "; });
    notifications.OnGorvaldInventoryChanged.Subscribe([&] { heard += "gorvalds "; });
    notifications.OnXPChanged.Subscribe([&](int delta, int total) { heard += Format("+{0}={1} ", delta, total); });
    notifications.OnPlayerLevelChanged.Subscribe([&](int level) { heard += Format("level {0} ", level); });
    notifications.OnCrownProgressChanged.Subscribe([&](int crowns) { heard += Format("crowns {0} ", crowns); });
    // Unlike CurrentPlayerLoadout, these events say nothing on subscribing.
    EXPECT_EQ(heard, "");
    Give(Building, "bldg_basic");
    Give(Gorvald, "gorvald_boots");
    Lose(*Slug(0));
    Game->Interface.DebugGiveXP(60);
    Pass(10);
    Game->Interface.FinishMPQuickPlayMatch(0, {{LocalGameOverReasonType::OpponentForfeit}, 100}, 0).Forget();
    Pass(100);
    // The beginning and the end are checked apart, as the finished match may be followed by other
    // news before the crowns.
    EXPECT_TRUE(heard.starts_with("buildings gorvalds slugs +60=60 level 2 ")) << heard;
    EXPECT_TRUE(heard.ends_with("crowns 1 ")) << heard;
}

TEST_F(Loadouts, AsHintsAreRemembered)
{
    // Makes a new manager at each call, so an answer can only come from the save and not from what
    // an earlier manager remembers.
    const auto hints = [this] { return TooltipPersistenceManager(Game->Save, Game->Interface); };
    EXPECT_TRUE(hints().ShouldShowTooltip("march"));
    // Hiding the same hint twice must leave one entry in the save.
    for (int i = 0; i < 2; ++i)
        hints().SetNoShow("march");
    EXPECT_EQ(Game->Save.Data().NoShowTooltips->size(), 1u);
    Start();
    EXPECT_FALSE(hints().ShouldShowTooltip("march"));
    hints().ClearNoShowTooltips();
    Start();
    EXPECT_TRUE(hints().ShouldShowTooltip("march"));
}
