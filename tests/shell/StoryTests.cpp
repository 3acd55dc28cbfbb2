/*
 * Plays the stories and the calls across the battlefield, from their scripts to what is left on
 * the screen and in the profile. Stories cover the screen and go on by taps or keys, while calls
 * run by themselves above a battle; their script names begin with "call_". StoryEngineService runs
 * both and lets a story wait until the one before it has ended, and IStoryNodePlayer also records
 * the node as completed. Most tests start a story as a task, let time pass with Player.Wait, and
 * compare the words and windows with the task's status.
 */
#include "arena/battle/IArenaHud.h"
#include "data/stories/StoryScript.h"
#include "encounters/IStoryNodePlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/windows/UIStackableModal.h"
#include "profile/ProfileInterface.h"
#include "shell/TestGame.h"
#include "shell/stories/StoryEngineService.h"
#include "shell/stories/UICombatPopup.h"

#include <gtest/gtest.h>

#include <regex>

struct Story : testing::Test, TestGame {
    Story() { WaitForBattle(); }
    explicit Story(int width, int height) : TestGame({}, width, height) { WaitForBattle(); }

    // Comes from the battle's container, so it throws once GoHome has unloaded the battle. After
    // that the service has to be taken from the menu's container.
    StoryEngineService& Stories() { return Get<StoryEngineService>(); }
    bool IsTalking() { return Player.Find("Story").IsActive(); }
    std::string Words() { return Player.TextOf("Story/Plate/Words"); }
    void GoHome()
    {
        const Task<> home = Get<ISceneManager>().LoadHomeMenu(MainMenuTab::Cavern);
        while (!home.HasEnded())
            Player.Wait();
        // Gives the loading picture time to go away, since it would take the first tap meant for
        // the menu.
        Player.Wait(1);
    }
};

// As a player would see each: with taps, and over a battle by waiting.
TEST_F(Story, PlaysEveryScriptOfTheGame)
{
    for (const Catalogue::Entry* entry : Engine.Assets.Locations("Stories", Catalogue::Kind::Text)) {
        // The part after the last slash. An address without one stays whole, because npos + 1 is
        // 0.
        const std::string name = entry->Address.substr(entry->Address.rfind('/') + 1);
        const bool isCalled = name.starts_with("call_");
        const Task<> story = isCalled ? Stories().PlayCombatScript(name) : Stories().PlayScript(name);
        // Sixty turns at most, which is 30 seconds of waiting for a call and 60 taps for a story.
        // A script that never ends shows as a wrong status and does not block the test.
        for (int taps = 0; taps < 60 && !story.HasEnded(); ++taps) {
            Player.Wait(isCalled ? 0.5 : 0.1);
            if (!isCalled)
                Player.Press(Vector2{640, 500});
        }
        EXPECT_EQ(story.Status(), TaskStatus::Completed) << name;
        EXPECT_FALSE(IsTalking()) << name;
    }
}

// Who fights may read no more than one line of a call.
TEST_F(Story, CallsAreUnderstoodLineByLine)
{
    // Matches a line whose last word points to something said elsewhere: "Take them!" does, "Take
    // them home!" does not.
    static const std::regex leansOnAnother(" (it|them|us|one|others)[.!?]$");
    for (const Catalogue::Entry* entry : Engine.Assets.Locations("Stories", Catalogue::Kind::Text)) {
        const std::string name = entry->Address.substr(entry->Address.rfind('/') + 1);
        if (!name.starts_with("call_"))
            continue;
        const auto script = Data::ReadStoryScript(*Engine.Assets.Get<std::string>(entry->Address));
        // Added up over all steps of the call, with blanks and punctuation, and counted in bytes.
        // The limit holds for the whole call, not for each line.
        std::size_t letters = 0;
        for (const Data::StoryStep& step : script->Steps) {
            EXPECT_FALSE(std::regex_search(step.Words, leansOnAnother))
                << name << " speaks of another line: " << step.Words;
            letters += step.Words.size();
        }
        EXPECT_LT(letters, 60u) << name << " takes too long to read";
    }
}

TEST_F(Story, CompletesTheWordsAtTheFirstTapAndGoesOnAtTheSecond)
{
    GoHome();
    // Taken after GoHome, as it is the menu that is active now. Get would look for the battle and
    // throw.
    Container& menu = Engine.Scenes.Active()->Services();
    const Task<> story = menu.Get<IStoryNodePlayer>().PlayStoryNode("level_3");
    Player.Wait(0.5);
    // While the words are still being written, the text holds a colour tag for the letters to
    // come. The first tap removes it, so the comparison below can be exact.
    EXPECT_NE(Words().find("<color"), std::string::npos) << "some letters are still to come";
    Player.Press(Vector2{640, 500});
    EXPECT_EQ(Words(), "Granny! We only want to get past the pond.");
    Player.Wait(0.5);
    for (const char* seen : {"Story/Left", "Story/Right", "Plate/LeftName"})
        EXPECT_TRUE(Player.Find(seen).IsActive()) << seen;
    EXPECT_FALSE(Player.Find("Plate/RightName").IsActive()) << "she listens";
    // The icon is looked up by name and colour, so the portrait has to wear the colour of the
    // other team and not just show the right face.
    const Color red = menu.Get<GameAssetsScriptable>().TeamColors.GenericAwayTeamColors.ColorTexture;
    EXPECT_EQ(Player.Find("Story/Right").Get<Image>()->Picture,
              menu.Get<ArenaAssetLibrary>().GorvaldIcons.TryGet("gorvald_granny_moss", red))
        << "she leads the opponents, as the stage behind her shows";
    SavePicture("story_menu_1");
    Player.Press("Plate/Next");
    // This time no tap completes the words: they have to write themselves out within three
    // seconds.
    Player.Wait(3);
    EXPECT_EQ(Words(), "There are two roads, and I have put slugs on both.");
    SavePicture("story_menu_2");
    // The node counts as completed only when its story has ended, so leaving halfway would not
    // lose it.
    EXPECT_FALSE(menu.Get<ILocalProfile>().HasCompletedNodeId("level_3"));
    // Counts the commands that the story sends. There must be one, however many key presses the
    // loop below needs.
    int returns = 0;
    menu.Get<StoryEngineService>().OnCommand.Subscribe([&](StoryEngineServiceCommand) {
        ++returns;
        EXPECT_FALSE(IsTalking()) << "the screen is free when the game hears of it";
    });
    while (!story.HasEnded()) {
        Player.Press(Key::Space);
        Player.Wait(0.1);
    }
    EXPECT_TRUE(menu.Get<ILocalProfile>().HasCompletedNodeId("level_3"));
    EXPECT_EQ(returns, 1);
    // The game already has its story engine, and adding another is refused with an exception.
    EXPECT_THROW(AddStoryEngine(*Engine.Scenes.Find("SceneGame")), std::logic_error);
}

TEST(StoryLook, FitsEveryScreen)
{
    for (const auto& [width, height] : {std::pair{844, 390}, {1024, 768}}) {
        TestGame game({}, width, height);
        game.WaitForBattle();
        // Not waited for: the story below starts half a second into the call.
        const Task<> call = game.Get<StoryEngineService>().PlayCombatScript("call_tinkerer_1");
        game.Player.Wait(0.5);
        game.SavePicture("story_battle_" + std::to_string(width));
        const Task<> story = game.Get<StoryEngineService>().PlayScript("enter_grumblers_den");
        game.Player.Wait(3);
        game.SavePicture("story_" + std::to_string(width));
        const UIRect& plate = *game.Player.Find("Story/Plate").Rect();
        EXPECT_LT(plate.Size().X, game.Player.Find("Story").Rect()->Size().X);
        // The text has to leave at least 60 of the plate's height free, so words that wrap into
        // too many lines fail here.
        EXPECT_LT(game.Player.Find("Plate/Words").Get<Text>()->Size().Y, plate.Size().Y - 60) << "two lines";
    }
}

// Whatever becomes of a story, the player can press again what lies below it.
TEST_F(Story, LeavesNothingOnTheScreenHoweverItEnds)
{
    const CancelSource cancel;
    // Both are asked for at once. Only the first can show, and the second stands in line behind
    // it.
    const Task<> cancelled = Stories().PlayScript("level_2", cancel.Token()), next = Stories().PlayScript("level_3");
    Player.Wait(0.3);
    EXPECT_TRUE(IsTalking());
    EXPECT_TRUE(UIStackableModal::IsAnyOpen());
    cancel.Cancel();
    // Cancelling takes effect at once, without a frame in between. The modal is then free for the
    // next story.
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    Player.Wait(1);
    EXPECT_TRUE(Words().starts_with("Granny!")) << "the next one has waited for its turn";
    EXPECT_FALSE(next.HasEnded());

    // A call with an unknown name fails right away. The unknown node below is looked at only after
    // the story before it has ended.
    EXPECT_EQ(Stories().PlayCombatScript("lost").Status(), TaskStatus::Failed);
    const Task<> lost = Get<IStoryNodePlayer>().PlayStoryNode("lost");
    while (!next.HasEnded()) {
        Player.Press(Vector2{640, 500});
        Player.Wait(0.1);
    }
    EXPECT_EQ(lost.Status(), TaskStatus::Failed);
    EXPECT_FALSE(IsTalking());
    EXPECT_FALSE(UIStackableModal::IsAnyOpen());
    // A story that failed must not be recorded as told.
    EXPECT_FALSE(Get<ILocalProfile>().HasCompletedNodeId("lost"));
    EXPECT_EQ(Get<IStoryNodePlayer>().PlayStoryNode("").Status(), TaskStatus::Completed);
}

TEST_F(Story, OfTheFirstVictoryIsToldOnce)
{
    // Makes sure that the story is untold, whatever the test's profile begins with.
    Get<ProfileInterface>().ResetNode("level_1_won").Forget();
    Player.Wait(0.1);
    Get<ArenaObservables>().TryEndGame({LocalGameOverReasonType::Victory});
    // The story opens a little after the victory, so it gets up to five seconds of battle time.
    ASSERT_TRUE(PlayUntil([this] { return IsTalking(); }, 5));
    EXPECT_EQ(Player.TryFind("GameOver"), nullptr) << "the window waits for the end of the story";
    Player.Wait(0.2);
    EXPECT_TRUE(Get<ILocalProfile>().HasCompletedNodeId("level_chapter1_stage1"))
        << "the victory does not: a phone may end the game in mid-story";
    // Keys are pressed until the story closes, and only then may the window with the result come
    // up.
    while (IsTalking()) {
        Player.Press(Key::Space);
        Player.Wait(0.1);
    }
    Player.Wait(0.5);
    EXPECT_EQ(Player.TextOf("GameOver/Ribbon"), "Victory!");
    EXPECT_TRUE(Get<ILocalProfile>().HasCompletedNodeId("level_1_won"));
}

TEST_F(Story, CalledAcrossTheFieldEndsWithTheBattle)
{
    // Goes through the HUD, as the battle itself does it, and leaves no task to wait for. The test
    // therefore looks at the object on the screen.
    Get<IArenaHud>().PlayDialogue("call_curious_1");
    Player.Wait(0.5);
    EXPECT_TRUE(Player.Find("CombatStory").IsActive());
    Get<ArenaObservables>().TryEndGame({LocalGameOverReasonType::Loss});
    Player.Wait(0.5);
    EXPECT_FALSE(Player.Find("CombatStory").IsActive()) << "it would lie over the window that tells the end";
}

TEST_F(Story, InABattleIsCalledAcrossTheFieldWhichTakesEveryTap)
{
    const Task<> call = Stories().PlayCombatScript("call_curious_1");
    Player.Wait(0.5);
    EXPECT_EQ(Player.TextOf("Call/Words"), "My pond, dear. My geysers, too.\nDo wipe your foot.");
    SavePicture("story_battle");
    // Taps right on the call. It neither stops nor hangs because of that, and completes by itself
    // within the next seven seconds.
    Player.Press("Call");
    Player.Wait(7);
    EXPECT_EQ(call.Status(), TaskStatus::Completed);

    Stories().PlayCombatScript("call_sleepy_1").Forget();
    Player.Wait(0.5);
    EXPECT_EQ(Player.TextOf("Call/Name"), "The other Little Boots") << "one leads the player's team, too";
}
