/*
 * Starts the game in its developer mode and goes through the tools it offers: the launch menu, the
 * debug tabs, the tools in the arena and the slug viewer. A fixture begins at the launch menu, and
 * OpenDebugTab leads on to the main menu. Tests press and choose by path, then compare the screen
 * with the profile, the preferences or the setup of the battle. Helpers leave time after a press,
 * so that the scene can answer before the next path is looked up. Get asks the active scene, hence
 * the menu before a launch and the arena after it.
 */
#include "base/Files.h"
#include "base/Preferences.h"
#include "data/QvDataLibrary.h"
#include "data/maps/MapFiles.h"
#include "encounters/ArenaConfig.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "look/developer/DevMode.h"
#include "look/widgets/Dropdown.h"
#include "look/widgets/UICheckboxButton.h"
#include "profile/LocalProfile.h"
#include "schema/design_generated.h"
#include "shell/TestGame.h"

#include <gtest/gtest.h>

namespace
{
// The game as developers start it.
struct DeveloperGame {
    explicit DeveloperGame(int width = 844, int height = 390)
        : Engine({.Window = {.Width = width, .Height = height},
                  .ContentFolder = ContentPath(),
                  .Run = Clock::Run::Stepped}),
          Game(Engine, {.IsForDevelopers = true})
    {
        // Copies the test player's save before the start, so that either environment in the launch
        // menu finds one with won levels.
        for (const char* environment : {"/snd", "/stg"}) // their saves lie apart
            Files::Write(Owner.Folder + environment + "/local_save.dat",
                         *Files::Read(Owner.Folder + "/local_save.dat"));
        Engine.DrawsFrames = false;
        Game.Start().Forget();
        Player.Wait(0.1);
    }

    bool GoesTo(const char* scene)
    {
        // Having the scene is not enough: the loading bar must be gone too, as the scene exists
        // before it is uncovered. Gives up with false after 1500 frames, so callers have to check
        // the answer.
        for (int frame = 0; frame < 1500; ++frame) {
            if (Engine.Scenes.Find(scene) && !Player.Find("Loading/Bar").IsActive())
                return true;
            Player.Wait();
        }
        return false;
    }
    bool BeginsAnew() // with a player who has won nothing
    {
        // Lets the old game go first; otherwise its SceneGame could be found and its profile read.
        Player.Wait(0.1);
        for (int frame = 0; frame < 600 && !Engine.Scenes.Find("SceneGame"); ++frame)
            Player.Wait();
        Scene* game = Engine.Scenes.Find("SceneGame");
        return game && game->Services().Get<ILocalProfile>().CompletedNodeIds().empty();
    }
    void Press(std::string_view path)
    {
        Player.Press(path);
        Player.Wait(0.3);
    }
    void Press(Key key)
    {
        Player.Press(key);
        Player.Wait(0.3);
    }
    void Choose(const std::string& dropdown, const std::string& label)
    {
        auto& choice = *Player.Find(dropdown).Get<Dropdown>();
        Press(dropdown);
        // Scrolls a notch at a time until the entry is no lower than the list's own place, where
        // it can be pressed. After 12 notches it is pressed as it lies, and the check of the label
        // tells whether that worked.
        for (int notch = 0; notch < 12 && Player.PlaceOf("Choices/Content/" + label).Y < Player.PlaceOf("Choices").Y;
             ++notch)
            Player.Scroll("Choices", {0, -1});
        Press("Choices/Content/" + label);
        EXPECT_EQ(choice.Label(), label);
    }
    void OpenDebugTab(const std::string& tab)
    {
        Press("Menu/Launch");
        // A failed ASSERT leaves this helper alone, not the test that called it, which goes on in
        // whatever scene there is.
        ASSERT_TRUE(GoesTo("SceneMenu"));
        Player.Wait(1);
        Press("Tabs/Debug");
        Press("Debug/Tabs/" + tab);
    }
    template <class T>
    T& Get()
    {
        return Engine.Scenes.Active()->Services().Get<T>();
    }
    bool IsSeen(std::string_view path)
    {
        // An object that is missing and one that is switched off both count as not seen.
        const SceneObject* found = Player.TryFind(path);
        return found && found->IsActive();
    }
    void SavePicture(const std::string& name)
    {
        ::SavePicture(Engine, "developer_" + name + "_" + std::to_string(int(Engine.Graphics.Size().X)));
    }

    // Has to stay first, so that its folder is there before the engine and the game are built and
    // until both are gone.
    TestPlayer Owner;
    ::Engine Engine;
    ::Game Game;
    ScriptedPlayer Player{Engine};
};

struct Developer : testing::Test, DeveloperGame {
};
} // namespace

TEST(DeveloperTools, HaveTheirPictures)
{
    for (const Vector2 size : {Vector2{844, 390}, Vector2{1280, 720}}) {
        {
            // The inner block ends this game before viewer starts, so that two engines are not
            // alive at once.
            DeveloperGame game(int(size.X), int(size.Y));
            game.SavePicture("launch");
            game.OpenDebugTab("Items");
            for (const char* tab : {"Items", "Progress", "Misc.", "Battle", "Horde"}) {
                game.Press(std::string("Debug/Tabs/") + tab);
                game.SavePicture(tab);
            }
            game.Press("TopRow/Options");
            game.SavePicture("options");
            game.Press(Key::Escape);

            game.Press("Debug/Tabs/Battle");
            game.Choose("AI/Choice", "ai_crumble");
            game.Choose("Your team/Choice", "loadout_ember_1");
            game.Press("Options/Launch");
            ASSERT_TRUE(game.GoesTo("SceneArena"));
            game.Player.Wait(15);
            for (const char* tool : {"AI", "FPS", "UnitCombat", "Grid"}) {
                game.Press(std::string("Developer/DebugButton_") + tool);
                game.SavePicture(tool);
                game.Press(std::string("Developer/DebugButton_") + tool);
            }
        }
        DeveloperGame viewer(int(size.X), int(size.Y));
        viewer.Press("Menu/UnitDisplay");
        ASSERT_TRUE(viewer.GoesTo("SceneAppUnitTest"));
        viewer.Player.Wait(2);
        viewer.SavePicture("slugs");
    }
}

TEST_F(Developer, ChoosesServicesAndSave)
{
    Choose("Menu/Environment", "Staging");
    OpenDebugTab("Misc.");
    EXPECT_EQ(Player.TextOf("Debug/Environment"), "Staging");
    // The save was copied for this environment too, so won levels here show that it was found.
    EXPECT_FALSE(Get<ILocalProfile>().CompletedNodeIds().empty());
}

TEST_F(Developer, FindsTheMenuBeforeTheFirstVictory)
{
    // Without another choice the game takes its save from /snd, and reads it after Launch, so
    // taking the file away now is early enough.
    std::filesystem::remove(Owner.Folder + "/snd/local_save.dat");
    OpenDebugTab("Battle");
    EXPECT_TRUE(Get<ILocalProfile>().CompletedNodeIds().empty());
}

TEST_F(Developer, BeginsWithANewSave)
{
    Choose("Menu/Save", "CreateNew");
    Press("Menu/Launch");
    EXPECT_TRUE(BeginsAnew());
}

TEST_F(Developer, GivesItemsAndProgress)
{
    OpenDebugTab("Items");
    auto& profile = Get<ILocalProfile>();
    Press("Options/Give 100 Currency");
    EXPECT_EQ(profile.Inventory.CurrencyBasic().Value(), 100);
    const auto& library = Get<Data::QvDataLibrary>();
    const auto countItems = [&] {
        return int(profile.Inventory.AllSlugs().Count() + profile.Inventory.AllBuildings().Count() +
                   profile.Inventory.AllGorvalds().Count());
    };
    // The save may own items already, so it is the gain that is compared: one for each entry in
    // the library.
    const int before = countItems();
    for (const char* kind : {"Slugs", "DefenseTowers", "Gorvalds"})
        Press(std::string("Options/Give All ") + kind + " At Player Level");
    EXPECT_EQ(countItems() - before,
              library.SlugAgents.Count() + library.DefenseTowers.Count() + library.Gorvalds.Count());
    Press("Options/Generate Magic Find Loot Drop");
    Player.Wait(3);
    SavePicture("loot");
    while (Player.TryFind("Loot")) // first it shows what is covered
        Press(Key::Escape);
    Press("Debug/Tabs/Progress");
    // Counts by itself and presses two times more than needed: from level 3 with a limit of 10
    // that is 9 presses for 7 levels. The last two must change nothing.
    for (int level = profile.PlayerLevel(); level < LocalProfile::MaxLevel + 2; ++level)
        Press("Options/Level Up");
    EXPECT_EQ(profile.PlayerLevel(), LocalProfile::MaxLevel);
    Press("Options/Win An Online Match");
    EXPECT_EQ(profile.CrownChestProgress(), 1);
    Press("Options/Complete All Levels");
    Player.Wait(3);
    for (const auto& [id, island] : library.Islands.AllPairs())
        for (const auto* level : Data::Each(island->LevelIds()))
            EXPECT_TRUE(profile.HasCompletedNodeId(Data::Text(level))) << Data::Text(level);

    Press("Options/Reset Save");
    // The reset starts the game anew, so profile from above must not be used from here on;
    // BeginsAnew asks the new scene for its own.
    EXPECT_TRUE(BeginsAnew());
}

// The zones of a cavern are a path.
TEST_F(Developer, CompletesTheWayToAZone)
{
    OpenDebugTab("Progress");
    auto& profile = Get<ILocalProfile>();
    const auto cavern = Get<Data::QvDataLibrary>().WorldCaverns.TryGet(profile.CurrentCavernId().Value());
    // Returns one digit for each zone, in the order of the path, and checks on the way that each
    // box agrees with the profile.
    const auto completed = [&] {
        std::string all;
        for (const auto* zone : Data::Each(cavern->ZoneIds())) {
            const std::string id = Data::Text(zone);
            const bool isCompleted = profile.HasCompletedNodeId(id);
            EXPECT_EQ(Player.Find("Has Completed " + id).Get<UICheckboxButton>()->IsChecked(), isCompleted) << id;
            all += isCompleted ? '1' : '0';
        }
        return all;
    };
    const auto toggle = [&](int place) { Press("Has Completed " + Data::Text(Data::At(cavern->ZoneIds(), place))); };
    const std::string none = completed();
    toggle(2);
    // Completing the third zone completes the two before it: 00000 would become 11100. The cavern
    // needs three zones at least, or substr throws.
    EXPECT_EQ(completed(), "111" + none.substr(3));
    // Takes back the second zone, and with it the third, which lies behind it.
    toggle(1);
    EXPECT_EQ(completed(), none) << "what is taken back takes all with it";
}

TEST_F(Developer, CanHideAllTheirTools)
{
    OpenDebugTab("Misc.");
    Press("Options/Credits");
    EXPECT_TRUE(IsSeen("Credits"));
    Press(Key::Escape);
    Press("Options/Toggle FPS Counter");
    EXPECT_TRUE(IsSeen("FPS/Panel"));
    SavePicture("frames");
    Press("FPS/Panel/ShowHide");
    EXPECT_FALSE(IsSeen("FPS/Panel"));
    Press("Options/Toggle FPS Counter");
    Press("Options/Disable Dev Mode");
    EXPECT_FALSE(IsSeen("Tabs/Debug") || IsSeen("FPS/Panel"));
    // The tab that was open has just vanished, so the menu must have moved to another.
    EXPECT_EQ(Get<ReactiveProperty<MainMenuTab>>().Value(), MainMenuTab::Cavern);
    Press("TopRow/Options");
    // The way back lies in the options, as the debug tabs are hidden now.
    Press("Options/ToggleDevMode");
    EXPECT_TRUE(IsSeen("Tabs/Debug"));
}

TEST_F(Developer, FightsAnybodyAnywhere)
{
    OpenDebugTab("Battle");
    Choose("Map/Choice", "map_first_steps");
    Choose("Land/Choice", "env_frost");
    Choose("Opponent/Choice", "loadout_frost_2");
    Choose("AI/Choice", "ai_frosty");
    Choose("Your team/Choice", "loadout_ember_1");
    Press("A partner at your side");
    Choose("Partner/Choice", "loadout_meadow_1");
    Choose("Partner's AI/Choice", "ai_curious");
    // Choices are in the preferences before the launch, a toggle that is on as 1.
    EXPECT_EQ(Get<Preferences>().GetText("DevTools.UIDebugMapPanel.dropdownMap"), "map_first_steps");
    EXPECT_EQ(Get<Preferences>().GetInt("DevTools.UIDebugMapPanel.toggleAIPartner"), 1);
    Press("Options/Launch");
    ASSERT_TRUE(GoesTo("SceneArena"));

    const auto& battle = Get<const ArenaConfig>();
    EXPECT_EQ(battle.Setup.MapId + " " + battle.EnvId, "map_first_steps env_frost");
    // The player, the partner and the opponent; without a partner there are two, as the next test
    // shows.
    ASSERT_EQ(battle.InitialPlayerConfigs.size(), 3u);
    Player.Wait(20);
    Press("Developer/DebugButton_AI");
    for (const char* thinker : {"Player2", "Player3"})
        EXPECT_TRUE(IsSeen(std::string("Readouts/Content/") + thinker)) << thinker;
    Press("Developer/DebugButton_AI");
    Press("Developer/DebugButton_UnitCombat");
    for (const std::string side : {"Computer", "You"}) {
        Player.Find(side + "/Amount/Slider").Get<Slider>()->Set(12);
        Press(side + "/Buttons/Queue");
        Press(side + "/Buttons/Send");
    }
    Press("Developer/DebugButton_UnitCombat");
    Player.Wait(12);
    SavePicture("fight");
}

TEST_F(Developer, PlaysAMapOfTheirOwnWithTheSavedTeam)
{
    const auto map = Files::Read(ContentPath() + "/maps/map_first_steps.json");
    // Written before the debug tab opens, so that the map is there when the choices are listed.
    ASSERT_TRUE(Files::Write(*QvEd::MapFiles::PathFor("map_a_pond"), *map));
    OpenDebugTab("Battle");
    Choose("Map/Choice", "map_a_pond");
    // No team was chosen, so the launch asks for it first and waits for OK.
    Press("Options/Launch");
    SavePicture("team");
    Press("Choice/OK");
    ASSERT_TRUE(GoesTo("SceneArena"));
    EXPECT_EQ(Get<const ArenaConfig>().InitialPlayerConfigs.size(), 2u);
}

TEST_F(Developer, FightsTheHorde)
{
    OpenDebugTab("Horde");
    const auto isOpen = [this] { return Player.Find("Options/level_horde_hard").Get<Button>()->IsInteractable(); };
    EXPECT_FALSE(isOpen());
    Press("Options/Unlock all");
    EXPECT_TRUE(isOpen());
    Press("Options/Reset");
    EXPECT_FALSE(isOpen());
    Choose("Land/Choice", "env_frost");
    Press("Options/level_horde");
    Press("Choice/OK");
    ASSERT_TRUE(GoesTo("SceneArena"));
    EXPECT_EQ(Get<const ArenaConfig>().Setup.EncounterAiPlayerBehaviourConfigs.front().AISetup->RecipeId, "ai_horde");
    EXPECT_EQ(Get<const ArenaConfig>().EnvId, "env_frost");
}

TEST(DeveloperLevels, CountForNothing)
{
    TestGame game("level_horde");
    ASSERT_TRUE(game.WaitForBattle());
    // Ends the battle as won without a fight. The profile is read only once the GameOver screen is
    // up, so that the end has had its time to be recorded.
    game.Get<ArenaObservables>().TryEndGame({LocalGameOverReasonType::Victory});
    EXPECT_TRUE(game.PlayUntil([&] { return game.Player.TryFind("GameOver") != nullptr; }, 20));
    EXPECT_FALSE(game.Get<ILocalProfile>().HasCompletedNodeId("level_horde"));
}

TEST_F(Developer, SeesASlugFromAllSides)
{
    Press("Menu/UnitDisplay");
    ASSERT_TRUE(GoesTo("SceneAppUnitTest"));
    const SceneObject& turning = Player.Find("Model/Turning");
    Camera& camera = Engine.Scenes.Find("SceneAppUnitTest")->Services().Get<Camera>();
    const Vector2 middle{422, 120};
    const Quaternion before = turning.LocalRotation();
    Player.Drag(middle, middle + Vector2{80, 0});
    EXPECT_FALSE(turning.LocalRotation() == before);

    const float far = camera.FieldOfView;
    // Two fingers go from 40 to 80 apart, and the field of view shrinks by the same ratio: far *
    // 40 / 80.
    Player.PutDown(0, middle);
    Player.PutDown(1, middle + Vector2{40, 0});
    Player.Move(1, middle + Vector2{80, 0});
    EXPECT_NEAR(camera.FieldOfView, far / 2, 0.01f) << "twice as near";
    Player.Lift(0);
    Player.Lift(1);
    // More notches than are needed, to show that the field of view stops at exactly 1.
    for (int notch = 0; notch < 30; ++notch)
        Player.Scroll("Model", {0, 1});
    EXPECT_EQ(camera.FieldOfView, 1);

    camera.FieldOfView = far;
    Choose("Column/Team", "Away");
    Press("Animations/Death");
    SavePicture("death");
    Press("Back");
    EXPECT_TRUE(IsSeen("Menu/UnitDisplay"));
}
