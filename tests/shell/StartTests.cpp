/*
 * Starts the whole game from outside, with a player folder of its own, and checks what somebody
 * sees until the first battle, the menu or a problem appears. StartedGame puts engine, game and
 * scripted player together, and Arrives steps through the start, answers the consent window and
 * keeps the reason for a failure in Problem. Further tests take pictures of each step, open a
 * player folder that is already in use, and take single assets out of a copy of the content. The
 * player folder is made before the game and outlives it, so that two games one after the other can
 * share it.
 */
#include "base/Preferences.h"
#include "base/TestFolder.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIRect.h"
#include "look/motion/SimpleScalingImageProgressBar.h"
#include "menus/start/UIAnalyticsConsent.h"
#include "profile/ProfileInterface.h"
#include "profile/saves/PlayerFolderLock.h"
#include "schema/design_generated.h"
#include "shell/TestGame.h"

#include <gtest/gtest.h>

#include <fstream>

namespace fs = std::filesystem;

namespace
{
// The game as somebody starts it who has only an icon to tap.
struct StartedGame {
    explicit StartedGame(std::string contentFolder = ContentPath(), LaunchOptions options = {},
                         Vector2 size = {1280, 720})
        : Engine([&] {
              // These are the engine's options and hide the launch options of the same name, which
              // go to Game below.
              EngineOptions options = TestOptions(int(size.X), int(size.Y));
              options.ContentFolder = std::move(contentFolder);
              return options;
          }()),
          Game(Engine, std::move(options))
    {
        // The start is only stepped through here, and frames need not be drawn for that.
        Engine.DrawsFrames = false;
    }

    // True only if the start has ended within the given number of frames and without an exception.
    // The text of the exception stays in Problem for the tests to read.
    bool Arrives(int frames = 1500)
    {
        const Task<> start = Game.Start();
        float last = 0;
        for (int i = 0; i < frames && !start.HasEnded(); ++i) {
            if (Player.TryFind("AnalyticsConsent")) {
                // The first tap must not reach the window's button, so the window has to be there
                // still. Only the second press answers it.
                Player.PressAtOnce(Player.PlaceOf("AnalyticsConsent/Window/Okay"));
                EXPECT_TRUE(Player.TryFind("AnalyticsConsent")) << "that was meant for the title";
                Player.Press("AnalyticsConsent/Window/Okay");
            }
            Engine.Step();
            const SceneObject* loading = Player.TryFind("Loading/Bar");
            const auto* bar = loading ? loading->GetBelow<SimpleScalingImageProgressBar>(true) : nullptr;
            // The bar's fill is read from its right anchor, and a missing bar counts as 0. As the
            // value may never fall, a bar that jumps back or vanishes halfway is reported with its
            // frame.
            const float reached = bar ? bar->Rect().AnchorMax().X : 0;
            EXPECT_GE(reached, last) << "in frame " << i;
            last = reached;
        }
        try {
            start.ThrowUnlessCompleted();
        } catch (const std::exception& problem) {
            Problem = problem.what();
        }
        // HasEnded is asked as well, so a start that has merely run out of frames does not count
        // as arrived.
        return start.HasEnded() && Problem.empty();
    }
    std::string Problem; // why it has not arrived
    bool IsIn(const char* scene) { return Engine.Scenes.Find(scene) != nullptr; }
    void SavePicture(const std::string& name) { ::SavePicture(Engine, name); }

    ::Engine Engine;
    ::Game Game;
    // Members are built in the order they are declared: the engine, the game on top of it, then
    // the player who uses the engine. They are taken down in reverse.
    ScriptedPlayer Player{Engine};
};

// A copy of the content that things can be taken out of.
struct OwnContent {
    // Without the recursive option the subfolders, where the assets lie, would be left out. Folder
    // exists already, as members are built before this body runs.
    OwnContent() { fs::copy(ContentPath(), Folder.c_str(), fs::copy_options::recursive); }
    const TestFolder Folder;
};
} // namespace

TEST(Start, LeadsANewPlayerIntoTheFirstBattleAndLaterIntoTheMenu)
{
    // Shared by both games below, so the second one finds what the first one has saved.
    const NewPlayerFolder player;
    {
        // The block ends the first game before the second opens the same folder. Two at a time are
        // refused, as SaysThatTheGameIsRunningAlready shows.
        StartedGame game;
        ASSERT_TRUE(game.Arrives());
        ASSERT_TRUE(game.IsIn("SceneArena"));
        Container& arena = game.Engine.Scenes.Find("SceneArena")->Services();
        EXPECT_EQ(Data::Text(arena.Get<const Data::LevelSetupData>().LevelId()), "level_chapter1_stage1");
        // Marks the first stage as won without playing it. The short wait afterwards lets the task
        // go on before the game is taken down.
        arena.Get<ProfileInterface>().CompleteNode("level_chapter1_stage1").Forget();
        game.Player.Wait(0.2);
    }
    StartedGame game;
    ASSERT_TRUE(game.Arrives());
    EXPECT_TRUE(game.IsIn("SceneMenu"));
    game.Player.Wait(1);
    EXPECT_FALSE(game.Player.Find("Loading").IsActive());
}

TEST(Start, ShowsEachStep)
{
    for (const Vector2 size : {Vector2{844, 390}, {1280, 720}, {1024, 768}}) {
        // A new folder for each size, or the consent window would have been answered already by
        // the time of the second.
        const NewPlayerFolder player;
        StartedGame game(ContentPath(), {}, size);
        const std::string name = "start_" + std::to_string(int(size.X));
        // Not left to Arrives, because the test has to stop between the frames and take its
        // pictures there.
        const Task<> start = game.Game.Start();
        for (int i = 0; i < 2; ++i)
            game.Engine.Step();
        game.SavePicture(name + "_1_title");
        while (!game.Player.TryFind("AnalyticsConsent"))
            game.Engine.Step();
        game.Player.Wait(0.5);
        game.SavePicture(name + "_consent");
        game.Player.Press("Data privacy");
        game.Player.Wait(0.1);
        game.SavePicture(name + "_privacy");
        game.Player.Press("No, thanks");
        const auto& preferences = game.Engine.Scenes.Find("SceneApp")->Services().Get<Preferences>();
        // A refusal is kept as an entry with the value 0. Has tells it apart from a question that
        // was never answered.
        EXPECT_TRUE(preferences.Has(UIAnalyticsConsent::MayCollect));
        EXPECT_EQ(preferences.GetInt(UIAnalyticsConsent::MayCollect), 0);
        while (!game.Player.Find("Loading/Ribbon").IsActive())
            game.Engine.Step();
        for (int i = 0; i < 3; ++i)
            game.Engine.Step();
        game.SavePicture(name + "_2_loading");
        while (!start.HasEnded())
            game.Engine.Step();
        game.Player.Wait(1);
        game.SavePicture(name + "_3_battle");
        EXPECT_FALSE(game.Player.Find("Loading").IsActive());
    }
}

TEST(Start, SaysThatTheGameIsRunningAlready)
{
    const NewPlayerFolder player;
    // Holds the folder as another running game would. It is taken before the game starts and kept
    // until the test ends.
    const PlayerFolderLock other(player);
    StartedGame game;
    EXPECT_FALSE(game.Arrives());
    game.Player.Wait(0.1);
    const std::string told = game.Player.TextOf("Problem/Words");
    EXPECT_NE(told.find("The game is already open"), std::string::npos) << told;
    // The player is told what is wrong in his own terms, without the path of the folder.
    EXPECT_EQ(told.find(player.c_str()), std::string::npos) << "that is for the log: " << told;
    EXPECT_EQ(told.find("install"), std::string::npos) << "that would not help: " << told;
    game.SavePicture("start_open_already");

    // The frame count lives inside the lambda, hence mutable. The button is pressed in the second
    // frame, while Run below is already going, and that press has to end Run.
    game.Engine.Streams.Updated.Subscribe([&game, frame = 0]() mutable {
        if (++frame == 2)
            game.Player.Find("Problem/Close").Get<Button>()->Press();
        ASSERT_LT(frame, 100) << "its button doesn't end the game";
    });
    game.Engine.Run();
}

// One asset of each kind is gone: the game starts, or says what is missing. It never waits for ever.
TEST(Start, SaysWhatIsMissing)
{
    struct Case {
        const char* File; // below the content folder
        // The name by which the game asks for the asset, which may differ from the file:
        // pictures/slugs/slug_dotling.svg is SlugIcons/slug_dotling. The problem text has to
        // contain it.
        const char* Address;
        // Whether the game is expected to arrive in spite of the gap, as it does without a sound,
        // a tune or a story.
        bool CanDoWithout;
    };
    // One copy serves all cases, so each case has to put its file back before the next begins.
    const OwnContent content;
    for (const Case& c : {
             Case{"records/Levels/level_chapter1_stage3.bin", "Levels/level_chapter1_stage3", false},
             Case{"tables/affixes.csv", "affixes.csv", false},
             Case{"maps/map_first_steps.json", "JsonMaps/map_first_steps", false},
             Case{"pictures/slugs/slug_dotling.svg", "SlugIcons/slug_dotling", false},
             Case{"pictures/title.svg", "Pictures/title", true},
             Case{"music/battle_meadow.opus", "Music/battle_meadow", true},
             Case{"sounds/click.wav", "Sounds/click", true},
             Case{"stories/level_1_won.txt", "Stories/level_1_won", true},
         }) {
        SCOPED_TRACE(c.File);
        // Within the same folder, so that the file is only renamed and never copied.
        const fs::path file = fs::path(content.Folder.c_str()) / c.File, aside = content.Folder + "/aside";
        fs::rename(file, aside);
        {
            // The block ends the game before its missing file returns.
            const NewPlayerFolder player;
            StartedGame game(content.Folder);
            EXPECT_EQ(game.Arrives(), c.CanDoWithout);
            if (!c.CanDoWithout)
                EXPECT_NE(game.Problem.find(c.Address), std::string::npos) << game.Problem;
            // A start can fail before SceneApp exists. Then there is no window to look at, and
            // only Problem tells what was missing.
            if (!c.CanDoWithout && game.IsIn("SceneApp")) {
                game.Player.Wait(0.1);
                EXPECT_NE(game.Player.TextOf("Problem/Words").find(c.Address), std::string::npos);
                game.SavePicture("start_problem");
            }
        }
        fs::rename(aside, file);
    }
}
