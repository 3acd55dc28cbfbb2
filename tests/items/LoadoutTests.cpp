/*
 * Puts items into loadouts and follows them to where they are used: the slots, the stats for
 * battle, the save, the message to other devices, and recipes. The Loadouts fixture adds slugs
 * with chosen instance ids to the records of ItemTest, and Belongings plays the owner from whom a
 * saved loadout fetches its items. One test runs a whole battle on the real content instead, to
 * see that two such loadouts really fight.
 */
#include "items/TestItems.h"

#include "items/loadouts/LoadoutFromRecipe.h"
#include "items/loadouts/LoadoutOfBattlePlayer.h"
#include "items/loadouts/MsgData_PlayerLoadout.h"
#include "schema/design_generated.h"
#include "schema/items_forms.h"
#include "sim/battles/Battle.h"
#include "sim/events/SlugEvents.h"

#include <set>

namespace
{
class Loadouts : public ItemTest
{
protected:
    std::shared_ptr<SlugItemInstance> Slug(const std::string& instanceId, const std::vector<std::string>& affixes = {})
    {
        Data::ItemInstanceDataT stored = Stored(Unit, "dart", affixes);
        // Stored would name every dart "my_dart", and slots refuse a second item with the same
        // instance id.
        stored.InstanceId = instanceId;
        return Factory.TryCreateSlug(stored);
    }
};

struct Belongings final : IOwnedItems {
    std::vector<std::shared_ptr<IItemInstance>> Items;

    template <class Item>
    std::shared_ptr<Item> Find(std::string_view id) const
    {
        // The first item with the id decides. If it is of another type the cast gives null, so
        // asking for a slug with the id of a building finds nothing, just like an unknown id.
        for (const auto& item : Items)
            if (item->ItemDef.InstanceId == id)
                return std::dynamic_pointer_cast<Item>(item);
        return nullptr;
    }
    std::shared_ptr<SlugItemInstance> TryGetSlugInstance(std::string_view id) const override
    {
        return Find<SlugItemInstance>(id);
    }
    std::shared_ptr<BuildingItemInstance> TryGetBuildingInstance(std::string_view id) const override
    {
        return Find<BuildingItemInstance>(id);
    }
    std::shared_ptr<GorvaldItemInstance> TryGetGorvaldInstance(std::string_view id) const override
    {
        return Find<GorvaldItemInstance>(id);
    }
};
} // namespace

TEST_F(Loadouts, HaveEachItemInOneOfFourSlots)
{
    TypedLoadoutSlots<SlugItemInstance> slots;
    const auto ids = [&slots] {
        std::string text;
        // Empty slots appear as "-", so the text shows the position of each slug as well as its
        // id.
        for (const auto& slug : slots.AllEquippedItemsIncludeEmpty())
            text += slug ? slug->ItemDef.InstanceId : "-";
        return text;
    };
    slots.Set(Slug("a"), 0);
    slots.Set(Slug("c"), 2);
    // An added item takes the first free slot, here 1, between a and c. The second b is a
    // different object, but its instance id is already present, so it is refused although slot 3
    // is free.
    EXPECT_TRUE(slots.TryAdd(Slug("b")));
    EXPECT_FALSE(slots.TryAdd(Slug("b")));
    EXPECT_EQ(ids(), "abc-");

    // Setting an item that is already equipped throws, even for the slot it sits in. The next line
    // uses a new id, so that only the index can be at fault.
    EXPECT_THROW(slots.Set(Slug("b"), 1), std::logic_error);
    EXPECT_THROW(slots.Set(Slug("x"), 4), std::out_of_range);
    // Setting a filled slot replaces what was there, so b is gone afterwards.
    slots.Set(Slug("d"), 1);
    EXPECT_EQ(ids(), "adc-");
    slots.Remove(Slug("a")); // another slug that says it is this one
    EXPECT_EQ(ids(), "adc-");
    slots.RemoveWithInstanceId("a");
    // An index outside the slots is ignored here, whereas Set throws for it.
    slots.RemoveAt(-1);
    EXPECT_EQ(ids(), "-dc-");
    // Both remaining slugs are darts, and the one in the lowest slot is found.
    EXPECT_EQ(slots.TryGetWithResourceId("dart")->ItemDef.InstanceId, "d");
    EXPECT_EQ(slots.NumEquipped(), 2);
}

TEST_F(Loadouts, LetItemsStrengthenEachOther)
{
    PlayerItemLoadout loadout;
    loadout.Gorvald = Factory.TryCreateGorvald(Stored(Gorvald, "boots", {"big", "brisk"}));
    loadout.GorvaldAbilities.TryAdd(Factory.TryCreateGorvaldAbility(Stored(Ability, "rain", {"fierce"})));
    loadout.Slugs.TryAdd(Slug("leader", {"leading", "lucky"}));
    loadout.Slugs.TryAdd(Slug("follower", {"hearty"}));
    loadout.Buildings.TryAdd(Factory.TryCreateBuilding(Stored(Building, "wall", {"thick"})));
    const QvSim::SimPlayerLoadout battle = loadout.CreateSimLoadout();
    // Linking must start from the items' own stats each time. If bonuses piled up on a second
    // call, the numbers below would come out too high.
    const auto repeated = loadout.CreateSimLoadout(); // changes nothing more

    // The gorvald's own affix big raises its 1000 health by 50%.
    EXPECT_EQ(battle.Gorvald->LinkedStats.MaxHealth.CombinedValue(), 1500);
    // The ability's affix fierce is aimed at its parent, so it adds 3 to the gorvald's offense of
    // 10.
    EXPECT_EQ(battle.Gorvald->LinkedStats.Offense.CombinedValue(), 13);
    // The gorvald's affix brisk is aimed at its children and halves the ability's cooldown of 20.
    EXPECT_EQ(battle.Abilities[0].LinkedStats.CooldownSeconds.CombinedValue(), 10);
    // The affix leading doubles the attack of 10 for all units, the one that carries it included.
    EXPECT_EQ(battle.Slugs[0].LinkedStats.Attack.CombinedValue(), 20);
    EXPECT_EQ(battle.Slugs[1].LinkedStats.Attack.CombinedValue(), 20);
    // The slug's own hearty gives 100 * 1.5 = 150 first, and the gorvald's big then raises that by
    // half to 225. Bonuses from other items multiply the finished own stats instead of joining the
    // slug's own percentages.
    EXPECT_EQ(battle.Slugs[1].LinkedStats.MaxHealth.CombinedValue(), 225);
    // Neither the wall's own affix nor big, which is aimed at all, changes a building.
    EXPECT_EQ(battle.Buildings[0].LinkedStats.MaxHealth.CombinedValue(), 500);
    EXPECT_EQ(loadout.MagicFind(), 5);
}

TEST_F(Loadouts, KeepTheirSlotsInTheSave)
{
    Belongings owned;
    owned.Items = {Slug("slug"), Factory.TryCreateBuilding(Stored(Building, "wall")),
                   Factory.TryCreateGorvald(Stored(Gorvald, "boots", {}, {"jam", "rain"}))};
    const std::vector<std::string> towers{"", "", "", "my_wall"};
    // The unit ids cover the odd cases in turn: an item no longer owned, a good one, the same one
    // again, an empty slot, and a fifth entry beyond the four slots. The ability ids match nothing
    // that is owned.
    const Data::SavedLoadoutDataT saved{.GorvaldId = "my_boots",
                                        .GorvaldAbilityIds = std::vector<std::string>{"long", "gone"},
                                        .UnitIds = std::vector<std::string>{"sold", "slug", "slug", "", "slug"},
                                        .TowerIds = towers};
    const PlayerItemLoadout loadout(saved, owned, Factory);
    EXPECT_TRUE(loadout.IsValid());
    // The abilities are made from the gorvald's own list of children, so the ids in the save do
    // not matter for them.
    EXPECT_EQ(loadout.GorvaldAbilities.ItemAt(0)->ItemDef.ResourceId, "jam");
    EXPECT_EQ(loadout.GorvaldAbilities.ItemAt(1)->ItemDef.ResourceId, "rain");
    const Data::SavedLoadoutDataT again = loadout.CreateSavedLoadout();
    EXPECT_EQ(again.GorvaldId, "my_boots");
    // Entries that cannot be used leave their slot empty and the others do not move up, so slug
    // stays in slot 1 and the wall in slot 3.
    EXPECT_EQ(again.UnitIds, (std::vector<std::string>{"", "slug", "", ""}));
    EXPECT_EQ(again.TowerIds, towers);
}

TEST_F(Loadouts, AreToldToOtherDevices)
{
    PlayerItemLoadout loadout;
    loadout.Gorvald = Factory.TryCreateGorvald(Stored(Gorvald, "boots", {}, {"jam"}));
    loadout.Slugs.Set(Slug("slug", {"hearty"}), 2);
    const std::string json = WriteJson(loadout.CreatePlayerLoadoutMessageData(7));
    const auto message = ReadJson<MsgData_PlayerLoadout>(json, json.size());
    ASSERT_TRUE(message) << message.Why();
    EXPECT_EQ(message->PlayerLevel, 7);
    EXPECT_EQ(message->Gorvald.ResId, "boots");
    // The gorvald has the ability jam, but the message does not list it among the gorvald's
    // children.
    EXPECT_TRUE(message->Gorvald.ChildrenIds.empty());
    // Empty slots are not sent: the slug from slot 2 is the only entry, and its position is lost.
    ASSERT_EQ(message->Slugs.size(), 1u);
    EXPECT_EQ(message->Slugs[0].InstanceId, "slug");
    EXPECT_EQ(message->Slugs[0].Affixes.at(0).AffixId, "hearty");
    EXPECT_EQ(message->Slugs[0].Affixes.at(0).AttribQLevels.size(), 1u);
}

TEST_F(Loadouts, AreFilledAsARecipeSays)
{
    struct Case {
        const char* Recipe;
        std::size_t Abilities, Slugs, Buildings;
    };
    Data::JsonRecords json(Data::ContentFolder::FromEnvironment().SchemaFolder());
    // The fixture's library has no tower of this id, so the wall is entered under it too. Recipes
    // that name no tower still expect one building.
    Library.DefenseTowers.Add("bldg_basic", Library.DefenseTowers.TryGet("wall"));
    // Without a gorvald there are no abilities, even when random ones are asked for. Missing units
    // are filled up to four slugs, but a recipe that names one gets just that one. The unknown
    // tower is skipped. Three ability entries still give two, as many as boots has slots.
    for (const Case& c : {
             Case{R"({})", 0, 4, 1},
             Case{R"({"RandomGorvaldAbilities": true, "Towers": [{"ResId": "wall"}, {"ResId": "gone"}]})", 0, 4, 1},
             Case{R"({"Gorvald": {"ResId": "boots"}, "Units": [{"ResId": "dart"}]})", 0, 1, 1},
             Case{R"({"Gorvald": {"ResId": "boots"}, "RandomGorvaldAbilities": true})", 2, 4, 1},
             Case{R"({"Gorvald": {"ResId": "boots"}, "GorvaldAbilities": [{"ResId": "jam"}, {}, {}]})", 2, 4, 1},
         }) {
        const auto recipe = json.Read<Data::LoadoutRecipeData>("LoadoutRecipeData", c.Recipe, "recipe");
        PlayerItemLoadout items = LoadoutFromRecipe(*recipe, 3, Library);
        const QvSim::SimPlayerLoadout loadout = items.CreateSimLoadout();
        EXPECT_EQ(loadout.Abilities.All.size(), c.Abilities) << c.Recipe;
        EXPECT_EQ(loadout.Slugs.All.size(), c.Slugs) << c.Recipe;
        EXPECT_EQ(loadout.Buildings.All.size(), c.Buildings) << c.Recipe;
    }
}

TEST_F(Loadouts, OfBattleFilesHaveAllThatTheyName)
{
    QvSim::BattlePlayer player{.Gorvald = {"boots", 1, Elite}};
    EXPECT_TRUE(LoadoutOfBattlePlayer(player, Library).Gorvald);
    player.Gorvald.Id = "nobody";
    // An unknown id in a battle file is an error, where the item factory would only return null.
    EXPECT_THROW(LoadoutOfBattlePlayer(player, Library), std::runtime_error);
}

// What a new player owns, against the first opponent of the campaign: both train slugs and send them to the middle.
TEST(NewPlayer, FightsWithWhatTheyHave)
{
    // Both sides get the same orders at the same frames, and both groups are sent to the same
    // position, so that they must meet.
    const std::string text = R"({
        "Map": "map_first_steps",
        "Players": [{"Number": 1, "Team": 1, "Energy": 40, "SlugTowers": 1},
                    {"Number": 2, "Team": 2, "Energy": 40, "SlugTowers": 1}],
        "Orders": [
            {"Frame": 35, "Kind": "SimCommand_QueueUnitToTrain", "PlayerNumber": 1, "TowerId": 85899345921},
            {"Frame": 35, "Kind": "SimCommand_QueueUnitToTrain", "PlayerNumber": 2, "TowerId": 85899345922},
            {"Frame": 199, "Kind": "SimCommand_SpawnUnitGroup", "PlayerNumber": 1,
             "Target": {"Type": 0, "Position": {"RawX": 950272, "RawZ": 557056}}},
            {"Frame": 199, "Kind": "SimCommand_SpawnUnitGroup", "PlayerNumber": 2,
             "Target": {"Type": 0, "Position": {"RawX": 950272, "RawZ": 557056}}}]})";
    const Result<QvSim::BattleFile> file = ReadJson<QvSim::BattleFile>(text, text.size());
    ASSERT_TRUE(file) << file.Why();

    const auto makeLoadout = [](const QvSim::BattlePlayer& player, const Data::QvDataLibrary& library) {
        // Player 2 takes the opponent's loadout from a recipe of the content. The other player
        // gets one gorvald and one kind of slug, named only by their ids, with everything else
        // left at its default.
        if (player.Number == 2)
            return LoadoutFromRecipe(*library.LoadoutRecipes.TryGet("loadout_meadow_1"), 1, library).CreateSimLoadout();
        const ItemInstanceFactory factory(library);
        PlayerItemLoadout items;
        items.Gorvald = factory.TryCreateGorvald({.ResourceId = "gorvald_boots_training"});
        items.Slugs.TryAdd(factory.TryCreateSlug({.ResourceId = "unit_cat_infantry"}));
        return items.CreateSimLoadout();
    };
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    QvSim::Battle battle(*file, content, *Data::LoadLibrary(content), makeLoadout);

    std::set<std::string> hurt;
    while (battle.Frame < 600) {
        battle.PlayFrame();
        for (const QvSim::SimEvent* event : battle.World().Events.AllEvents())
            if (event->EventType == QvSim::SimEventType::SlugTookDamage)
                hurt.insert(static_cast<const QvSim::SlugHealthChangedEvent*>(event)->Unit->Data->ResourceId);
    }
    // Both kinds must be here, since slugs of one kind alone would mean that only one side was
    // hit. Any further kind fails the test too.
    EXPECT_EQ(hurt, (std::set<std::string>{"slug_dotling", "unit_cat_infantry"}));
}

TEST_F(Loadouts, TellWhichAttributesTheirItemsGive)
{
    PlayerItemLoadout loadout;
    loadout.SetGorvald(Factory.TryCreateGorvald(Stored(Gorvald, "boots", {"big"}, {"nap", "jam"})), Factory);
    loadout.Slugs.Set(Slug("a", {"leading", "hearty"}), 0);
    loadout.Buildings.Set(Factory.TryCreateBuilding(Stored(Building, "wall", {"thick"})), 0);
    const auto stats = [](const ItemAttributes& attributes) {
        std::string text;
        for (const ItemAttributeInstance& attribute : attributes)
            text += std::string(Data::EnumNameStatType(*attribute.Stat)) + " ";
        return text;
    };
    const auto isAny = [](const ItemAttributeInstance&) { return true; };
    // The slug's two attributes come before that of the gorvald. The wall's thick would add a
    // third MaxHealth, and the abilities have no affixes to give.
    EXPECT_EQ(stats(loadout.GetMatchingAttribs(isAny)), "Attack MaxHealth MaxHealth ") << "towers give nothing";
    // Only leading is aimed at AllUnits. The gorvald's big has the target All, which is not
    // counted as a match.
    EXPECT_EQ(stats(ItemAttributeHelper::GetTargetedAttributes(loadout.GetMatchingAttribs(isAny),
                                                               Data::ItemAttributeTarget::AllUnits)),
              "Attack ");
}

TEST_F(Loadouts, MakeAllAbilitiesOfAGorvaldOrNone)
{
    const auto abilities = [this](const std::vector<std::string>& ids) {
        return Factory.TryCreateAbilityItemsForGorvald(*Factory.TryCreateGorvald(Stored(Gorvald, "boots", {}, ids)));
    };
    ASSERT_TRUE(abilities({"nap", "jam"}));
    // The abilities keep the order of the ids, so the last one made is jam.
    EXPECT_EQ(abilities({"nap", "jam"})->back()->ResourceId, "jam");
    // One unknown id makes the whole call fail, rather than give a shorter list.
    EXPECT_FALSE(abilities({"nap", "gone"}));
}
