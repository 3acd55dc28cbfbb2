#include "data/QvDataLibrary.h"
#include "engine/draw/Camera.h"
#include "hub/CavernHubController.h"
#include "hub/focus/CavernHubFocusable.h"
#include "profile/ProfileInterface.h"
#include "shell/Journey.h"
#include "stage/places/Place.h"

namespace
{
// A new player, who goes everywhere.
struct Walk : Journey {
    Walk() : Journey(1280, 720, "walk") {}

    template <class T>
    T& Get(std::string_view scene)
    {
        return Game.Scenes.Find(scene)->Services().Get<T>();
    }
    const Place& Hub() { return *Get<CavernHubController>("SceneMenu").LoadedCavern().Value(); }
    void TapInHub(const std::string& thing)
    {
        WaitFor("CavernRoom");
        Player.Wait(1.5);
        const Vector3 place = Hub().Find(thing).Position() + Vector3{0, 0.6f, 0};
        Hand(*Get<Camera>("SceneMenu").WorldToScreen(place));
        Player.Wait(0.5);
    }
    void WinAnyBattle()
    {
        WaitUntil([&] { return Game.Scenes.Find("SceneArena") && Arena().Get<ArenaController>().HasStarted(); },
                  "the battle");
        WinTheBattle();
        TakeTheLoot();
    }
};
} // namespace

TEST(AWalk, LeadsFromTheFirstStartThroughTheWholeHub)
{
    Walk walk;
    walk.Shell.Start().Forget();
    walk.Press("Okay");
    walk.WinAnyBattle();
    walk.Press("NavBar/Back"); // the island from which one comes
    walk.See("1_home", "CavernRoom");

    walk.TapInHub("zone_mossy_hall");
    walk.See("2_team", "Choice/OK");
    walk.Press("Choice/OK");
    walk.WinAnyBattle();
    const auto& profile = walk.Get<LocalProfile>("SceneGame");
    EXPECT_TRUE(profile.HasCompletedNodeId("enter_mossy_hall")) << "its story was told";
    walk.See("3_beaten", "CavernRoom");
    EXPECT_FALSE(walk.Hub().Find("flag_theirs_mossy_hall").IsActive());
    EXPECT_TRUE(walk.Hub().Find("flag_ours_mossy_hall").IsActive());

    walk.Get<ProfileInterface>("SceneGame").DebugGiveCurrency(5000);
    const auto& slugs = profile.Inventory.AllSlugs();
    const std::size_t owned = slugs.Count();
    walk.TapInHub("stall");
    walk.Press("Offer/Buy");
    walk.Press("Deal/Buy");
    walk.See("4_bought", "Loot/Panel");
    EXPECT_EQ(slugs.Count(), owned + 1);
    while (walk.IsThere("Loot/Panel")) { // first it shows what is covered
        walk.Player.Press(Key::Escape);
        walk.Player.Wait(0.5);
    }
    walk.Press("NavBar/Back");

    for (const char* stage : {"Stage2", "Stage3"}) {
        walk.TapInHub("islet_interlands");
        walk.Press("Play Solo");
        EXPECT_TRUE(walk.Hub().Find("islet_interlands").Get<CavernHubFocusable>()->IsFocused().Value());
        walk.Press(std::string(stage) + "/Card/Play");
        if (walk.IsThere("AvailableUnit"))
            walk.Press("AvailableUnit/Continue");
        walk.WinAnyBattle();
        walk.Press("NavBar/Back");
    }
    walk.See("5_next_island", "CavernRoom");
    EXPECT_EQ(walk.Player.TextOf("islet_chillybean/About/Visit"), "Visit");

    const ItemDefGenerator generator(walk.Get<Data::QvDataLibrary>("SceneGame"));
    for (int i = 0; i < 2; ++i)
        walk.Get<ProfileInterface>("SceneGame")
            .DebugGiveItem(
                generator.GenerateSpecificItem(Data::ItemCategoryType::Unit, Data::ItemRarityType::Uncommon, 9));
    walk.Press("Tabs/Craft");
    const std::size_t before = slugs.Count();
    for (const auto& [slot, slug] : {std::pair("Primary", "Item 1"), {"Helper1", "Item 1"}}) {
        walk.Press(std::string("Used/") + slot);
        walk.Press(std::string("Picker/Items/Items/Grid/Content/") + slug + "/Equip");
    }
    walk.Press("Crafting/Craft");
    walk.See("6_crafted", "Loot/Panel");
    EXPECT_EQ(slugs.Count(), before - 1) << "two became one";
}
