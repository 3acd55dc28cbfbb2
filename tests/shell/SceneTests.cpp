/*
 * Switches between the battle, the menu and the update screen through ISceneManager and checks
 * which scenes are loaded afterwards. Each test begins in a running battle; End steps the engine
 * until a load has ended, and Scenes lists what is there, in order. A second switch during the
 * first is refused, and a battle that cannot be loaded leads into the menu with a message.
 * Services found in a scene belong to that scene, so the tests copy the battle's configuration
 * before they leave it.
 */
#include "base/Log.h"
#include "encounters/IBattleExit.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "schema/design_generated.h"
#include "shell/TestGame.h"

#include <gtest/gtest.h>

struct SceneSwitch : testing::Test, TestGame {
    // Waits until the first switch is over, because another one would be refused until then.
    SceneSwitch() { WaitForBattle(); }

    // Taken from SceneApp, which stays loaded while the battle and the menu replace each other.
    ISceneManager& Manager() { return Engine.Scenes.Find("SceneApp")->Services().Get<ISceneManager>(); }
    TaskStatus End(const Task<>& loading)
    {
        // At most 600 frames. A load that hangs returns its unfinished status and fails the
        // comparison instead of blocking the test.
        for (int i = 0; i < 600 && !loading.HasEnded(); ++i)
            Engine.Step();
        return loading.Status();
    }
    std::string Scenes()
    {
        // Each name is followed by a blank, the last one too, so the expected texts end with one.
        std::string names;
        for (const auto& scene : Engine.Scenes.All())
            names += scene->Name + " ";
        return names;
    }
};

// What a scene's builder forgets to bind shows here.
TEST_F(SceneSwitch, BuildsEveryScene)
{
    EXPECT_EQ(Scenes(), "SceneApp SceneGame SceneArena ");
    // A copy, since the container it comes from goes away with the battle and LoadArena needs it
    // again further down.
    const ArenaConfig battle = Get<ArenaConfig>();
    EXPECT_EQ(End(Manager().LoadHomeMenu(MainMenuTab::Inventory)), TaskStatus::Completed);
    EXPECT_EQ(Scenes(), "SceneApp SceneGame SceneMenu ");
    Container& menu = Engine.Scenes.Active()->Services();
    EXPECT_EQ(menu.Get<ReadOnlyReactiveProperty<MainMenuTab>>().Value(), MainMenuTab::Inventory);
    // Opened by a tab, the menu has no island. Opened with island data, as below, it has the id
    // bound.
    EXPECT_FALSE(menu.Find<std::string>("IslandId"));

    EXPECT_EQ(End(Manager().LoadArena(battle)), TaskStatus::Completed);
    EXPECT_EQ(Scenes(), "SceneApp SceneGame SceneArena ");
    // Get asks the battle's container, so the battle has to be loaded again before the island data
    // can be read.
    EXPECT_EQ(End(Manager().LoadHomeMenu(Get<const Data::IslandData>())), TaskStatus::Completed);
    EXPECT_EQ(Engine.Scenes.Active()->Services().Get<std::string>("IslandId"), "island_interlands");
    EXPECT_EQ(End(Manager().LoadUpdateScene()), TaskStatus::Completed);
    EXPECT_EQ(Scenes(), "SceneApp SceneGame SceneUpdate ");
    Player.Wait(1);
    SavePicture("update");

    // Gives no task to wait for, so the test plays on until the battle is back, for 20 seconds at
    // most.
    Manager().ReloadGame();
    EXPECT_TRUE(PlayUntil([this] { return Engine.Scenes.Find("SceneArena") != nullptr; }, 20)) << "as it was started";
}

TEST_F(SceneSwitch, IsRefusedWhileAnotherOneRuns)
{
    const ArenaConfig battle = Get<ArenaConfig>();
    // No frame passes between the two requests. The second has failed by the time it returns, and
    // the first goes on undisturbed.
    const Task<> first = Manager().LoadHomeMenu(MainMenuTab::Cavern), second = Manager().LoadArena(battle);
    ASSERT_EQ(second.Status(), TaskStatus::Failed);
    EXPECT_THROW(second.ThrowUnlessCompleted(), SceneSwitchRefused);
    EXPECT_EQ(End(first), TaskStatus::Completed);
    EXPECT_EQ(Scenes(), "SceneApp SceneGame SceneMenu ");
}

TEST_F(SceneSwitch, KeepsTapsFromWhatItsPictureCovers)
{
    ASSERT_EQ(End(Manager().LoadHomeMenu(MainMenuTab::Cavern)), TaskStatus::Completed);
    int presses = 0;
    // Counts what reaches the button itself, so a tap that the picture above it takes leaves the
    // count at 0.
    Player.Find("TopRow/Options").Get<Button>()->OnPress.Subscribe([&presses] { ++presses; });
    Player.Press("TopRow/Options");
    EXPECT_EQ(presses, 0) << "the first tap takes the picture away, which fades";
    Player.Press("TopRow/Options");
    EXPECT_EQ(presses, 1);
}

TEST_F(SceneSwitch, LeadsIntoTheMenuWhenABattleCannotBeLoaded)
{
    const ArenaConfig good = Get<ArenaConfig>();
    struct Case {
        // Serves twice: it names the case when a check fails, and it is the exact text expected in
        // the log.
        const char* Why;
        std::function<void(ArenaConfig&)> Break;
    };
    for (const Case& c : {
             // Without MapData the map has to be found by its id, which the message repeats.
             Case{"Could not find json map with name: map_lost",
                  [](ArenaConfig& battle) { battle.Setup.MapData = nullptr, battle.Setup.MapId = "map_lost"; }},
             Case{"There is no environment env_lost", [](ArenaConfig& battle) { battle.EnvId = "env_lost"; }},
             Case{"lost",
                  [](ArenaConfig& battle) {
                      // Stands for any failure while the battle's services are being bound.
                      battle.ExtraBindings = [](Container&) { throw std::runtime_error("lost"); };
                  }},
         }) {
        SCOPED_TRACE(c.Why);
        const std::uint64_t start = Log::Position();
        // Each case spoils its own copy, so good still loads at the end.
        ArenaConfig broken = good;
        c.Break(broken);
        // The load completes although the battle is broken: the way into the menu is part of the
        // same task.
        EXPECT_EQ(End(Manager().LoadArena(broken)), TaskStatus::Completed);
        EXPECT_EQ(Scenes(), "SceneApp SceneGame SceneMenu ");
        Player.Wait(1);
        EXPECT_FALSE(Player.Find("Loading").IsActive());
        EXPECT_NE(Player.TextOf("Message/Text").find("can't be played"), std::string::npos);
        // Exactly once, counted from the position noted for this case, so the cases before it
        // don't matter.
        EXPECT_EQ(std::ranges::count(Log::Since(start), Log::Line{Log::Level::Exception, c.Why}), 1);
    }
    SavePicture("battle_missing");
    EXPECT_EQ(End(Manager().LoadArena(good)), TaskStatus::Completed) << "the next one can";
}
