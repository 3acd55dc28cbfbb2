/*
 * Lets two complete games meet through the services and play together, by pressing the same
 * buttons as players do. A TwoGames test starts the services and one process for each role; each
 * process runs one of the disabled PartyOfTwo tests, which is that role's script. The scripts keep
 * in step through small files in the services' folder: Tell writes one and Hear waits for it. A
 * role that gets stuck throws, its process ends with an error, and the outer test prints what it
 * had logged.
 */
#include "arena/battle/ArenaController.h"
#include "base/Files.h"
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "hosting/ServicesProcess.h"
#include "profile/ProfileInterface.h"
#include "shell/Game.h"
#include "shell/TestPlayer.h"
#include "sim/battles/Battle.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <gtest/gtest.h>

// Two games and the services, each a process of its own. Both players talk by files, as friends do on the phone.
namespace
{
// The environment variable with the folder for these files. TwoGames sets it before it starts a
// process.
constexpr const char* TalkFolder = "GAME_TEST_TALK";

class PartyOfTwo : public testing::Test
{
protected:
    void Begin(const std::string& pictures)
    {
        _engine.DrawsFrames = false;
        // Each role has its own prefix, as in "two_host_1_waiting", so the two processes don't
        // overwrite each other's pictures.
        _pictures = "two_" + pictures + "_";
        const Task<> start = _game.Start();
        Press("Tabs/Party");
        WaitUntil([this] { return IsSeen("Line/Available"); }, "the services");
    }

    // The game moves on only while something waits here, so each pause in a script has to go
    // through this. The limit is in real seconds and holds even if the game's own clock stands
    // still. Throwing ends the script and makes its process fail.
    template <class Condition>
    void WaitUntil(Condition condition, std::string_view what, double seconds = 120)
    {
        for (const double until = _engine.Clock.RealTime() + seconds; !condition();) {
            if (_engine.Clock.RealTime() > until) {
                SavePicture(_engine, _pictures + "lost");
                throw std::runtime_error("It never came: " + std::string(what));
            }
            _engine.Step();
            ::usleep(5000);
        }
    }
    void Wait(double seconds) // of the game, which may be slower here
    {
        const double until = _engine.Clock.UnscaledTime() + seconds;
        // Still under the 120 real seconds of WaitUntil, so the game time asked for has to fit
        // into them.
        WaitUntil([&] { return _engine.Clock.UnscaledTime() > until; }, "time");
    }
    bool IsSeen(std::string_view path)
    {
        const SceneObject* found = _player.TryFind(path);
        return found && found->IsActive();
    }
    // Waits until nothing is loading and the button is there and can be used. The order of the
    // conditions matters: Find is reached only when IsSeen has found something at that path.
    void Press(std::string_view path)
    {
        const auto isReady = [&] {
            return !IsSeen("Loading") && IsSeen(path) && _player.Find(path).Get<Button>()->IsInteractable();
        };
        WaitUntil(isReady, path);
        Wait(0.4); // until it has come in
        _player.Press(path);
    }
    // The words have to match completely, and the text may still change while this waits.
    void See(std::string_view path, const std::string& words)
    {
        WaitUntil([&] { return IsSeen(path) && _player.TextOf(path) == words; }, words);
    }
    void Picture(const std::string& name)
    {
        Wait(0.6);
        SavePicture(_engine, _pictures + name);
    }
    // The condition does more than look: each time it is asked and finds a story's button, it
    // presses it and counts that.
    int WaitForBattle() // stories are read to their end meanwhile; says how often that took a press
    {
        int presses = 0;
        const auto isThere = [&] {
            if (IsSeen("Plate/Next")) {
                _player.Press("Plate/Next");
                ++presses;
            }
            // The scene can be there before it is shown, so the loading screen has to be gone too.
            return _engine.Scenes.Find("SceneArena") && !IsSeen("Loading");
        };
        WaitUntil(isThere, "the battle");
        return presses;
    }
    void Forfeit()
    {
        Press("Battle/Pause");
        WaitUntil([this] { return IsSeen("Forfeit"); }, "the menu");
        for (; IsSeen("Forfeit"); Wait(0.5)) // the game wants to know for sure
            _player.Press("Forfeit");
    }
    // For a scene that is already there, such as the arena after WaitForBattle.
    Container& Services(std::string_view scene) { return _engine.Scenes.Find(scene)->Services(); }
    // The enemy falls on both devices in the same frame, as if by an order; later on one that has to catch up.
    void WinInFrame(std::int64_t frame)
    {
        Container& arena = Services("SceneArena");
        // The flag lives in the lambda and outlasts its calls. It is changed only once the frame
        // is reached, since && stops before that, and from then on it prevents a second blow.
        arena.Get<ArenaController>().UpdateAppearance().Subscribe([&arena, frame, hasWon = false]() mutable {
            // Not ==, because a device may already be past this frame or may not see it between
            // two updates.
            if (arena.Get<QvSim::Battle>().Frame >= frame && !std::exchange(hasWon, true))
                arena.Get<QvSim::SimWorld>().Querier->Bases.TryGetNexus(2)->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
        });
        See("GameOver/Ribbon", "Victory!");
        for (; IsSeen("Buttons/OK"); Wait(0.6)) // what is still covered is shown first
            Press("Buttons/OK");
    }
    void Type(const std::string& text) { _player.Type(text); }

    static std::string PlaceOf(const std::string& name) { return std::getenv(TalkFolder) + ("/" + name); }
    static void Tell(const std::string& name, const std::string& words = "yes") { Files::Write(PlaceOf(name), words); }
    // The file stays after it is read, so it doesn't matter who comes first. It also means that
    // each message of a pair needs its own name, like "met" and "met again": an old one would be
    // heard at once.
    std::string Hear(const std::string& name)
    {
        WaitUntil([&] { return std::filesystem::exists(PlaceOf(name)); }, name);
        return *Files::Read(PlaceOf(name));
    }
    std::string TextOf(std::string_view path) { return _player.TextOf(path); }

private:
    static EngineOptions Options()
    {
        EngineOptions options = TestOptions(1280, 720);
        // The other game and the services run in real time and don't wait for this process, so its
        // clock has to do the same.
        options.Run = Clock::Run::Real;
        return options;
    }

    // The order matters: the player's folder is made before engine and game, and as members are
    // destroyed in reverse, it goes after both.
    TestPlayer _owner;
    Engine _engine{Options()};
    Game _game{_engine};
    ScriptedPlayer _player{_engine};
    std::string _pictures;
};

// Runs one role as a new process of this same program and returns without waiting for it. The
// roles are called DISABLED_ so that a normal run leaves them out, hence the second flag.
pid_t BeginProcess(const std::string& test, const std::string& logFile)
{
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    std::string filter = "--gtest_filter=PartyOfTwo.DISABLED_" + test, all = "--gtest_also_run_disabled_tests";
    std::string name = program;
    // The arguments have to be writable characters, so they point into the local strings, which
    // live until the process has been started.
    char* arguments[] = {name.data(), filter.data(), all.data(), nullptr};
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, 1, logFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    // Errors follow the output into the log. This has to come after the log is opened as 1, or
    // they would go to the parent's output.
    posix_spawn_file_actions_adddup2(&actions, 1, 2);
    pid_t process = 0;
    // The environment is passed on as it is now, with the services' address and the folder for the
    // talk.
    posix_spawn(&process, program.c_str(), &actions, nullptr, arguments, environ);
    posix_spawn_file_actions_destroy(&actions);
    return process;
}
} // namespace

TEST_F(PartyOfTwo, DISABLED_AsHost)
{
    Begin("host");
    Press("Side/Host");
    Press("CreateLobby/Only friends with the code");
    Press("CreateLobby/Submit");
    WaitUntil([this] { return IsSeen("RoomCode/Plate/Code"); }, "a code");
    Picture("1_waiting");
    Tell("code", TextOf("RoomCode/Plate/Code"));
    See("PartyStatus/Status", "Friend connected");
    Picture("2_friend");
    Tell("met");
    // The code is shown again once the place beside the host is free, which is how he learns that
    // the friend has gone.
    WaitUntil([this] { return IsSeen("RoomCode"); }, "the friend's leaving");
    Press("PartyStatus/Buttons/Leave");

    Press("Side/Host"); // for everybody now
    Press("CreateLobby/Submit");
    WaitUntil([this] { return IsSeen("RoomCode/Plate/Code"); }, "a code");
    Tell("open");
    See("PartyStatus/Status", "Friend connected"); // by the list
    Tell("met again");
    WaitUntil([this] { return IsSeen("RoomCode"); }, "the friend's leaving");
    See("PartyStatus/Status", "Friend connected"); // by a quick join

    Press("Select Level");
    Picture("3_stages");
    Press("Stage1/Card/Play");
    WaitForBattle();
    Hear("in battle");
    Picture("4_battle");
    Forfeit();
    // Waiting here keeps the host's game running until the guest has seen that a computer took
    // over.
    Hear("goes on");
}

TEST_F(PartyOfTwo, DISABLED_AsGuest)
{
    Begin("guest");
    const std::string code = Hear("code");
    Press("Join Friend");
    Type(code);
    Press("JoinRoom/Submit");
    See("PartyStatus/Status", "Waiting for host...");
    Picture("1_waiting");
    // He leaves only when the host has seen him. Otherwise the host might miss the short visit and
    // wait for it in vain.
    Hear("met");
    Press("PartyStatus/Buttons/Leave");

    Hear("open");
    Press("Refresh");
    Press("Parties/Content/Place");
    See("PartyStatus/Status", "Waiting for host...");
    Hear("met again");
    Press("PartyStatus/Buttons/Leave");
    Press("Quick Join");
    See("PartyStatus/Status", "Host is ready!");
    Press("Select Level");
    WaitForBattle();
    // He gives up alone while the host fights on, so that he can come back into the same battle
    // from home.
    Forfeit();
    Press("Buttons/OK");
    See("HostsChoice/Host/Status", "Host is ready!"); // he fights on, and the way back is open
    Picture("3_home");
    Press("Host/Buttons/Ready");
    WaitForBattle();
    Wait(3);
    Picture("4_battle");
    // The host gives up on this word and not before, so the news about him comes while the guest
    // is there to see it.
    Tell("in battle");
    See("Partner/Plate/News", "left: a computer plays on");
    Tell("goes on");
}

// The last stage of an island is won by two, and the next island is open for the host.
TEST_F(PartyOfTwo, DISABLED_AsWinner)
{
    Begin("winner");
    // The two stages before it count as won, so that the third can be chosen.
    for (const char* level : {"level_chapter1_stage1", "level_chapter1_stage2"})
        Services("SceneMenu").Get<ProfileInterface>().CompleteNode(level).Forget();
    Press("Side/Host");
    Press("CreateLobby/Submit");
    WaitUntil([this] { return IsSeen("RoomCode/Plate/Code"); }, "a code");
    Tell("code", TextOf("RoomCode/Plate/Code"));
    See("PartyStatus/Status", "Friend connected");
    Press("Select Level");
    Press("Stage3/Card/Play");
    WaitForBattle();
    Hear("in battle");
    // Some frames ahead, so the friend has time to hear the number before his own battle gets
    // there.
    const std::int64_t frame = Services("SceneArena").Get<QvSim::Battle>().Frame + 60;
    // Told before WinInFrame, which doesn't return until the battle is over here.
    Tell("victory", std::to_string(frame));
    WinInFrame(frame);
    WaitUntil([this] { return IsSeen("Next/Next"); }, "the way to the next island");
    Picture("1_next_island");

    Press("NavBar/Back");
    Press("Tabs/Party");
    Press("Select Level");
    See("NavBar/Title", "Chillybean");
    Picture("2_stages");
    Press("Stage1/Card/Play");
    WaitForBattle();
    Hear("in the next battle");
}

TEST_F(PartyOfTwo, DISABLED_AsHisFriend)
{
    Begin("friend");
    const std::string code = Hear("code");
    Press("Join Friend");
    Type(code);
    Press("JoinRoom/Submit");
    See("PartyStatus/Status", "Waiting for host...");
    // Away from the party's tab, because the call is looked for on the tab itself.
    Press("Tabs/Items");
    WaitUntil([this] { return IsSeen("Tabs/Party/Call"); }, "the host's call");
    Picture("1_call");
    Press("Tabs/Party");
    Press("Select Level");
    WaitForBattle();
    Tell("in battle");
    WinInFrame(std::stoll(Hear("victory")));

    See("HostsChoice/Host/Status", "Host is ready!");
    Picture("2_ready");
    Press("Host/Buttons/Ready");
    EXPECT_EQ(WaitForBattle(), 0) << "one press, and neither a story nor a question";
    Tell("in the next battle");
}

// The services end while somebody looks for company.
TEST_F(PartyOfTwo, DISABLED_AsSomebodyForsaken)
{
    Begin("alone");
    // The outer test ends the services after this word, so he is sure to have been signed in
    // first.
    Tell("signed in");
    Hear("gone");
    Press("Quick Join");
    See("Message/Text", "Something went wrong. Try again later");
    Press("Message/Close");
    WaitUntil([this] { return IsSeen("Unavailable"); }, "the word that nobody can be reached");
}

class TwoGames : public testing::Test
{
protected:
    // Runs before any role is started, since a process gets its environment at its start.
    TwoGames()
    {
        const auto [addresses, certificate] = Services.Address();
        ::setenv("GAME_SERVICES_ADDRESS", (addresses[0].Host + ":" + std::to_string(addresses[0].Port)).c_str(), 1);
        ::setenv("GAME_SERVICES_CERTIFICATE", certificate.c_str(), 1);
        ::setenv(TalkFolder, Services.Folder.c_str(), 1);
    }
    // The log is named after the role and lies in the same folder as the messages, so no message
    // may have a role's name.
    void Begin(const std::string& role) { _games[role] = BeginProcess(role, Services.Folder + "/" + role); }
    void ExpectAllToEndWell()
    {
        for (const auto& [role, process] : _games) {
            // This is the whole wait status, not just the exit code: zero means a normal end
            // without failures, while a failed test or a signal gives something else.
            int end = 0;
            ::waitpid(process, &end, 0);
            EXPECT_EQ(end, 0) << *Files::Read(Services.Folder + "/" + role);
        }
    }

    const ServicesProcess Services;

private:
    std::map<std::string, pid_t> _games;
};

TEST_F(TwoGames, MeetInThreeWaysAndGoToBattle)
{
    Begin("AsHost");
    Begin("AsGuest");
    ExpectAllToEndWell();
}

TEST_F(TwoGames, WinTheNextStageTogetherAndGoOn)
{
    Begin("AsWinner");
    Begin("AsHisFriend");
    ExpectAllToEndWell();
}

TEST_F(TwoGames, HearThatTheServicesAreGone)
{
    Begin("AsSomebodyForsaken");
    // Up to 1200 times 100 ms, so about two minutes for the game to sign in.
    for (int tries = 0; tries < 1200 && !std::filesystem::exists(Services.Folder + "/signed in"); ++tries)
        ::usleep(100'000);
    // Killed before the file is written, so whoever hears "gone" can rely on it. The file needs
    // the folder, not the services.
    Services.Signal(SIGKILL);
    Files::Write(Services.Folder + "/gone", "yes");
    ExpectAllToEndWell();
}
