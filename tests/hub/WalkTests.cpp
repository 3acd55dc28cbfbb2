#include "arena/battle/ArenaController.h"
#include "hub/HubGame.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

namespace
{
// A new player, who presses what the game shows.
struct Walk {
    Walk()
    {
        std::filesystem::remove_all(Folder);
        Files::SetPlayerFolder(Folder);
        Game.DrawsFrames = false;
        Shell.emplace(Game);
        Shell->Start().Forget();
    }
    ~Walk()
    {
        Game.Scenes.CloseAll();
        std::filesystem::remove_all(Folder);
    }

    bool IsThere(std::string_view path)
    {
        const SceneObject* found = Player.TryFind(path);
        return found && found->IsActive();
    }
    // Stories are read to their end meanwhile.
    template <class Condition>
    void WaitUntil(Condition condition, std::string_view what)
    {
        for (int frame = 0; !condition(); ++frame) {
            if (frame == 2000) {
                SavePicture(Game, "walk_lost");
                throw std::runtime_error("It never came: " + std::string(what));
            }
            if (IsThere("Plate/Next")) {
                Player.Wait(0.3);
                Stories += Player.TextOf("Story/Plate") + "\n";
                Player.Press("Plate/Next");
            }
            Player.Wait();
        }
    }
    void Press(std::string_view path)
    {
        WaitUntil([&] { return IsThere(path); }, path);
        Player.Wait(0.6); // until it has come in
        Player.Press(path);
        Player.Wait(0.6);
    }
    void TapInHub(const std::string& thing)
    {
        WaitUntil([&] { return IsHome(); }, "the hub");
        Player.Wait(1.5);
        const SceneObject& object =
            Services("SceneMenu").Get<CavernHubController>().LoadedCavern().Value()->Find(thing);
        Player.Press(*Services("SceneMenu").Get<Camera>().WorldToScreen(object.Position() + Vector3{0, 0.6f, 0}));
        Player.Wait(0.6);
    }
    bool IsHome()
    {
        return Game.Scenes.Find("SceneMenu") &&
               Services("SceneMenu").Get<CavernHubController>().LoadedCavern().Value() && IsThere("CavernRoom");
    }
    void WinBattle()
    {
        WaitUntil(
            [&] {
                return Game.Scenes.Find("SceneArena") && Services("SceneArena").Get<ArenaController>().HasStarted();
            },
            "the battle");
        Player.Wait(1);
        const auto& bases = Services("SceneArena").Get<QvSim::SimWorld>().Querier->Bases;
        bases.TryGetNexus(2)->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
        Press("Buttons/OK");
    }
    void See(const std::string& step)
    {
        Player.Wait(1);
        SavePicture(Game, "walk_" + step);
    }
    Container& Services(std::string_view scene) { return Game.Scenes.Find(scene)->Services(); }
    LocalProfile& Profile() { return Services("SceneGame").Get<LocalProfile>(); }

    const std::string Folder = std::filesystem::temp_directory_path() / ("walk_" + std::to_string(getpid()));
    Engine Game{TestOptions(1280, 720)};
    std::optional<::Game> Shell;
    ScriptedPlayer Player{Game};
    std::string Stories;
};
} // namespace

TEST(AWalk, LeadsFromTheFirstStartThroughTheWholeHub)
{
    Walk walk;
    walk.Press("Okay");
    walk.WinBattle();
    walk.Press("NavBar/Back"); // the island from which one comes
    walk.See("1_home");

    walk.TapInHub("zone_mossy_hall");
    walk.See("2_team");
    walk.Press("Choice/OK");
    walk.WinBattle();
    EXPECT_NE(walk.Stories.find("The floor is alive"), std::string::npos) << walk.Stories;
    walk.WaitUntil([&] { return walk.IsHome(); }, "home");
    walk.See("3_beaten");
    const Place& hub = *walk.Services("SceneMenu").Get<CavernHubController>().LoadedCavern().Value();
    EXPECT_FALSE(hub.Find("flag_theirs_mossy_hall").IsActive());
    EXPECT_TRUE(hub.Find("flag_ours_mossy_hall").IsActive());

    auto& profile = walk.Services("SceneGame").Get<ProfileInterface>();
    profile.DebugGiveCurrency(5000);
    const auto& slugs = walk.Profile().Inventory.AllSlugs();
    const std::size_t owned = slugs.Count();
    walk.TapInHub("stall");
    walk.Press("Offer/Buy");
    walk.Press("Deal/Buy");
    walk.See("4_bought");
    EXPECT_EQ(slugs.Count(), owned + 1);
    walk.Player.Press(Key::Escape); // what it brought
    walk.Press("NavBar/Back");

    walk.Press("Tabs/Craft");
    for (const char* slot : {"Primary", "Helper1"}) {
        walk.Press(std::string("Used/") + slot);
        walk.Press("Picker/Items/Items/Grid/Content/Item 1/Equip");
    }
    walk.Press("Crafting/Craft");
    walk.See("5_crafted");
    EXPECT_EQ(slugs.Count(), owned) << "two became one";
    walk.Player.Press(Key::Escape);
    walk.Press("Tabs/Cavern");

    for (const char* stage : {"Stage2", "Stage3"}) {
        walk.TapInHub("islet_interlands");
        walk.Press("Play Solo");
        walk.Press(std::string(stage) + "/Card/Play");
        if (walk.IsThere("AvailableUnit"))
            walk.Press("AvailableUnit/Continue");
        walk.WinBattle();
        walk.Press("NavBar/Back");
    }
    walk.WaitUntil([&] { return walk.IsHome(); }, "home");
    walk.See("6_next_island");
    EXPECT_TRUE(walk.Profile().HasUnlockedIsland("island_chillybean"));
    EXPECT_EQ(walk.Player.TextOf("islet_chillybean_button/Visit"), "Visit");
}
