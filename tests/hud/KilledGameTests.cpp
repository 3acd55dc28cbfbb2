#include "base/Files.h"
#include "engine/sound/SoundSwitches.h"
#include "profile/LocalProfile.h"
#include "shell/TestGame.h"

#include <csignal>
#include <gtest/gtest.h>
#include <sys/wait.h>

namespace
{
const char* const NoteVariable = "GAME_TO_BE_KILLED"; // where that game notes its player's folder

void WinABattleAndWait(const char* note)
{
    TestGame game;
    ASSERT_TRUE(game.WaitForBattle());
    game.Get<SoundSwitches>().SwitchMusic(false);
    game.Get<ArenaObservables>().SetPerformingMatchEndSequence(true); // the enemy's nexus is falling
    game.Get<ArenaObservables>().TryEndGame({LocalGameOverReasonType::Victory});
    game.Play(0.3);
    ASSERT_EQ(game.Player.TryFind("GameOver"), nullptr);
    Files::Write(note, game.Owner.Folder);
    pause();
}
} // namespace

TEST(KilledGame, KnowsWhatWasWonWhenItIsStartedAgain)
{
    if (const char* note = std::getenv(NoteVariable))
        return WinABattleAndWait(note);

    const std::string note = std::filesystem::temp_directory_path() / ("killed_" + std::to_string(getpid()));
    const pid_t other = fork();
    if (other == 0) {
        setenv(NoteVariable, note.c_str(), 1);
        execl("/proc/self/exe", "game", "--gtest_filter=KilledGame.*", nullptr);
        _exit(1);
    }
    for (int i = 0; i < 600 && !Files::Read(note) && waitpid(other, nullptr, WNOHANG) == 0; ++i)
        usleep(100'000);
    const auto folder = Files::Read(note);
    kill(other, SIGKILL);
    waitpid(other, nullptr, 0);
    std::filesystem::remove(note);
    ASSERT_TRUE(folder);

    Files::SetPlayerFolder(*folder);
    {
        Engine engine({.ContentFolder = ContentPath(), .Run = Clock::Run::Stepped});
        engine.DrawsFrames = false;
        Game game(engine);
        game.Start().Forget();
        for (int frame = 0; frame < 1000 && !engine.Scenes.Find("SceneMenu"); ++frame)
            engine.Step();
        ASSERT_TRUE(engine.Scenes.Find("SceneMenu"));
        ILocalProfile& profile = engine.Scenes.Find("SceneMenu")->Services().Get<ILocalProfile>();
        EXPECT_TRUE(profile.HasCompletedNodeId("level_chapter1_stage1"));
        EXPECT_EQ(profile.PlayerXP(), 30);
        EXPECT_EQ(profile.Inventory.AllSlugs().Count(), 3u) << "the two from before, and the reward";
        EXPECT_FALSE(engine.Scenes.Find("SceneMenu")->Services().Get<SoundSwitches>().IsMusicOn());
    }
    std::filesystem::remove_all(*folder);
}
