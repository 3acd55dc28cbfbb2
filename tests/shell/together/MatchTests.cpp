/*
 * Plays whole matches between two games in processes of their own and judges them by the notes
 * they write. A Device forks, sets the environment and runs this same program again with the
 * filter on one test; there the role variable leads to PlayAMatch instead of the test's own body.
 * The game writes its notes to a file beside its player folder, and the parent process polls that
 * file to learn the room code, the news and the hash of each noted frame. Player folders and notes
 * lie in the services' folder, so a game can be killed and started again as the same player.
 */
#include "base/Files.h"
#include "base/Json.h"
#include "hosting/ServicesProcess.h"
#include "profile/LocalProfile.h"
#include "shell/LobbyDoor.h"
#include "shell/MatchGame.h"
#include "shell/TestPlayer.h"

#include <gtest/gtest.h>

#include <map>
#include <sstream>
#include <sys/prctl.h>

namespace
{
// What a game of this test is told by its environment.
const char* const RoleVariable = "GAME_ROLE";
const char* const NotesVariable = "GAME_NOTES";
// Whether this is set at all decides between joining and hosting, so a host's environment must not
// have it, not even empty.
const char* const CodeVariable = "GAME_ROOM_CODE";

void LookAt(MatchGame& game, const std::string& role, const std::string& what)
{
    SavePicture(game.GameEngine, "match_" + what + "_" + role);
}

// From the first picture to home again. A role that has a code joins, the other one is the host.
void PlayAMatch(const std::string& role)
{
    // One of the two plays in a phone's window, so a match goes through both sizes.
    const bool isPhone = role == "ben";
    MatchGame game(role, std::getenv(NotesVariable),
                   isPhone ? WindowOptions{.Width = 844, .Height = 390} : WindowOptions{.Width = 1280, .Height = 720});
    try {
        if (const char* code = std::getenv(CodeVariable))
            game.Join(code);
        else
            game.Host();
        game.Fight(4);
        LookAt(game, role, "battle");
        game.Player.Press("Battle/Pause");
        // Taken with the menu already open: the battle is shared, so it has to go on behind the
        // menu, and more than five further frames prove it.
        const std::int64_t frame = game.Get<QvSim::Battle>().Frame;
        game.Fight(0.5);
        LookAt(game, role, "menu");
        game.Await("others, who go on", [&] { return game.Get<QvSim::Battle>().Frame > frame + 5; });
        game.Player.Press("PauseMenu/Continue");
        // Remembered before the battle can end, so that the difference noted later is what this
        // match has brought.
        const int experience = game.Get<ILocalProfile>().PlayerXP();
        game.Fight(200);
        // A battle that isn't decided by now is given up, so the match comes to an end in any
        // case. This is where a player left without his friend gets his defeat.
        if (!game.IsOver()) {
            game.Player.Press("Battle/Pause");
            game.Player.Press("PauseMenu/Forfeit");
            game.Fight(0.47); // it asks for three seconds, which go by faster here; what comes too soon is a double tap
            game.Player.Press("PauseMenu/Forfeit");
        }
        game.Await("the end", [&] { return game.Player.TryFind("GameOver/Ribbon") != nullptr; });
        game.Note("sees " + game.Player.TextOf("GameOver/Ribbon"));
        game.Note("gains " + std::to_string(game.Get<ILocalProfile>().PlayerXP() - experience));
        // The counter lives in the lambda, which therefore has to be mutable. The button is first
        // looked for when the condition is asked for the 21st time, as && stops before Find until
        // then.
        game.Await("the window", [&, frames = 0]() mutable {
            return ++frames > 20 && game.Player.Find("Buttons/OK").Get<Button>()->IsInteractable();
        });
        LookAt(game, role, "end");
        game.Player.Press("Buttons/OK");
        game.Await("home", [&] { return game.GameEngine.Scenes.Find("SceneMenu") && !game.Scenes().IsSwitching(); });
        game.Await("the island", [&, frames = 0]() mutable { return ++frames > 30; });
        LookAt(game, role, "home");
        game.Note("home with " +
                  std::to_string(game.Get<PlayerCommunicatorDirectory>().ObservableMpCommunicators.Count()));
        // The game has to stay alive here, because Device::Await takes a process that has ended
        // for a failure. It goes when its Device kills it.
        for (;;) // until the test has seen enough
            game.Frame();
    } catch (const std::exception& exception) {
        // The picture comes before the note: once the test reads "fails:", it may end and kill
        // this process.
        LookAt(game, role, "failure");
        game.Note(std::string("fails: ") + exception.what());
    }
}

// A player at a device: his folder stays when the game is killed.
class Device
{
public:
    // Without a port the device talks to the services directly; with one it goes through whatever
    // listens there, such as a LobbyDoor.
    Device(const ServicesProcess& services, std::string name, unsigned short port = 0)
        : _name(std::move(name)),
          _folder(services.Folder + "/" + _name),
          _address("127.0.0.1:" + std::to_string(port != 0 ? port : services.Address().Places.front().Port)),
          _certificate(services.Address().Certificate)
    {
        // This player's own folder goes at the end of the constructor, so its contents are copied
        // to a place that outlasts each start of the game.
        const TestPlayer player;
        std::filesystem::copy(player.Folder.c_str(), _folder, std::filesystem::copy_options::recursive);
    }
    ~Device() { Kill(); }

    // Starts the game, or starts it again after Kill with the same folder and notes. An empty code
    // makes it the host.
    void Start(const std::string& code = {})
    {
        // The child never returns from here: it becomes a new run of this program, or leaves by
        // _exit if that can't be started, so it doesn't go on with the parent's test.
        _process = ::fork();
        if (_process != 0)
            return;
        ::prctl(PR_SET_PDEATHSIG, SIGKILL);
        // Set in the child alone, so the parent still runs as the test and not as a role. Empty
        // values are skipped because PlayAMatch asks whether there is a code, not what is in it.
        for (const auto& [variable, value] :
             std::initializer_list<std::pair<const char*, std::string>>{{RoleVariable, _name},
                                                                        {NotesVariable, NotesFile()},
                                                                        {CodeVariable, code},
                                                                        {"GAME_PLAYER_FOLDER", _folder},
                                                                        {"GAME_SERVICES_ADDRESS", _address},
                                                                        {"GAME_SERVICES_CERTIFICATE", _certificate}})
            if (!value.empty())
                ::setenv(variable, value.c_str(), 1);
        ::execl("/proc/self/exe", "game", "--gtest_filter=Matches.AreWonTogether", nullptr);
        ::_exit(1);
    }
    // A stopped process keeps its connections open but says nothing more, which looks different to
    // the others than a killed one. Kill works on it all the same.
    void Freeze() const { ::kill(_process, SIGSTOP); }
    void Kill()
    {
        // Zero means not started or already killed, so Kill may be called again, as the destructor
        // does.
        if (_process == 0)
            return;
        ::kill(_process, SIGKILL);
        ::waitpid(_process, nullptr, 0);
        _process = 0;
    }

    // Asks up to 4000 times with 50 ms between, about 200 seconds. It gives up early if the test
    // has already failed, if the game notes a failure or if its process has ended.
    template <class Condition>
    void Await(const std::string& what, Condition condition)
    {
        for (int tries = 0; tries < 4000 && _process != 0 && !testing::Test::HasFailure() && !condition();
             ++tries, ::usleep(50'000)) {
            int status = 0;
            // Looked at before the process itself, so that the game's own words are reported
            // rather than just its end.
            const auto failure = Notes("fails:");
            if (!failure.empty())
                ADD_FAILURE() << _name << " fails: " << failure.back();
            else if (::waitpid(_process, &status, WNOHANG) != _process)
                continue;
            else
                ADD_FAILURE() << _name << " has ended, signal " << WTERMSIG(status);
            break;
        }
        // Asked once more after the loop, so running out of tries is reported too.
        EXPECT_TRUE(condition()) << _name << " never came to this: " << what;
    }
    // What the game has noted last after this word. Empty: it never did.
    std::string Await(const std::string& word)
    {
        Await(word, [&] { return !Notes(word).empty(); });
        const auto notes = Notes(word);
        return notes.empty() ? "" : notes.back();
    }
    // Only the newest note with this word counts: "partner is back!" no longer matches once a
    // later note says that she is cut off.
    void AwaitWords(const std::string& word, const std::string& words)
    {
        Await(word + " " + words, [&] {
            const auto notes = Notes(word);
            return !notes.empty() && notes.back() == words;
        });
    }
    // Gives what follows the word and a space, oldest first: for "code", the line "code XY" yields
    // "XY". No file yet means no notes.
    std::vector<std::string> Notes(const std::string& word) const
    {
        std::vector<std::string> found;
        const auto written = Files::Read(NotesFile());
        std::istringstream notes(written ? *written : "");
        // A line that ends without a line break sets eof and is left for the next reading, so a
        // half-written hash is never compared.
        for (std::string line; std::getline(notes, line) && !notes.eof();) // the last one may not be whole yet
            if (line.starts_with(word + " "))
                found.push_back(line.substr(word.size() + 1));
        return found;
    }
    // From the note "frame 120 ab" the number is read up to the space and the rest is the hash:
    // frames[120] = "ab". If a frame was noted twice, the later note wins.
    std::map<std::int64_t, std::string> Frames() const // with their hashes
    {
        std::map<std::int64_t, std::string> frames;
        for (const std::string& line : Notes("frame"))
            frames[std::atoll(line.c_str())] = line.substr(line.find(' ') + 1);
        return frames;
    }

private:
    std::string NotesFile() const { return _folder + ".notes"; }

    std::string _name;
    std::string _folder;
    std::string _address;
    std::string _certificate;
    pid_t _process = 0;
};

// In how many frames both had the same battle, from the first that both have seen.
int CompareFrames(const Device& one, const Device& other)
{
    const auto frames = other.Frames();
    int compared = 0;
    for (const auto& [frame, hash] : one.Frames()) {
        // A frame that just one of them has noted is no difference, since one may have joined
        // later or been away.
        const auto same = frames.find(frame);
        if (same == frames.end())
            continue;
        ++compared;
        if (same->second != hash) {
            ADD_FAILURE() << "The devices differ in frame " << frame;
            // What follows the first difference would most likely differ as well, so one report is
            // enough.
            break;
        }
    }
    return compared;
}
} // namespace

TEST(Matches, OutliveTheirPlayers)
{
    ServicesProcess services;
    Device ann(services, "ann"), ben(services, "ben");
    ann.Start();
    const std::string code = ann.Await("code");
    ben.Start(code);
    const std::string player = ben.Await("fights as");
    ASSERT_FALSE(player.empty());
    ben.Await("a battle for both", [&] { return CompareFrames(ann, ben) > 50; });

    ben.Kill();
    ann.AwaitWords("partner", "is cut off: a computer plays on");
    ben.Start(code);
    // The notes of his first start are still in the file. Without waiting for a second one, the
    // next line would compare the old note with itself.
    ben.Await("his second start", [&] { return ben.Notes("fights as").size() > 1; });
    EXPECT_EQ(ben.Await("fights as"), player) << "he has his player back";
    ann.AwaitWords("partner", "is back!");
    ben.Await("the same battle again", [&] { return CompareFrames(ann, ben) > 100; });

    // Frozen first and killed later, so that he sees her fall silent before her connection ends.
    ann.Freeze();
    ben.AwaitWords("news", "can't be reached just now"); // while the battle stands still
    ann.Kill();
    // Read after the kill, when she can't add another frame.
    const std::int64_t lastOfHost = ann.Frames().rbegin()->first;
    ben.AwaitWords("partner", "is cut off: a computer plays on"); // not at once: she might come back
    // More than 15 frames beyond her last one show that his battle really went on alone.
    ben.Await("a battle without her", [&] { return ben.Frames().rbegin()->first > lastOfHost + 15; });
    EXPECT_EQ(ben.Await("sees"), "Defeat!") << "without his friend he gives up";
    EXPECT_EQ(ben.Await("home with"), "0");
}

// Has two lives: started by hand it is the test, started by a Device it is one of the players. The
// filter in Device::Start names it, so both have to be renamed together.
TEST(Matches, AreWonTogether)
{
    if (const char* role = std::getenv(RoleVariable))
        return PlayAMatch(role);

    ServicesProcess services;
    // Both games get the door's port instead of the services' own, so the test can shut them out
    // and let them in again.
    LobbyDoor door(services.Address().Places.front().Port);
    Device ann(services, "ann", door.Port()), ben(services, "ben", door.Port());
    ann.Start();
    ben.Start(ann.Await("code"));
    ben.Await("fights as");
    ::sleep(2);      // until the match says more than the lobby
    door.Shut(true); // which nobody notices
    ::sleep(8);
    door.Shut(false);
    // Proves that somebody did knock while it was shut. Otherwise the quiet match would say
    // nothing about the outage.
    EXPECT_GT(door.TurnedAway(), 0);
    for (Device* player : {&ann, &ben}) {
        EXPECT_EQ(player->Await("sees"), "Victory!");
        EXPECT_GT(std::atoi(player->Await("gains").c_str()), 0);
        EXPECT_EQ(player->Await("home with"), "2") << "the party stays together";
    }
    EXPECT_GT(CompareFrames(ann, ben), 200);
    // Comparing shared frames alone would miss a device that stopped early, so their last frames
    // have to be the same one.
    EXPECT_EQ(ann.Frames().rbegin()->first, ben.Frames().rbegin()->first) << "both have seen the end";
}
