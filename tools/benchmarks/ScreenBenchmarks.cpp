// Goes through the whole game as somebody new does. Each stop tells the longest frame on the way there, what the game
// takes once nobody has touched it for a while, and how much memory it holds then. Times are those of the game's
// own thread, without what the driver takes there.
#include "DriverTime.h"
#include "arena/battle/ArenaController.h"
#include "base/ContentPath.h"
#include "base/Files.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "shell/Game.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
struct Rest {                  // of a screen, for each second
    double OwnMilliseconds;    // of the game's thread
    double DriverMilliseconds; // there
    double Looks;
    double Pictures;
};

struct Stay {
    double LongestFrame;  // on the way there: processor time of the game itself, in milliseconds
    double LongestDriver; // what the driver took at most for one of these frames
    Rest AtRest;
    double TextureMegabytes;
    double OtherMegabytes; // the process's own; without a graphics card, the textures are there as well
};

double ProcessMegabytes()
{
    std::ifstream memory("/proc/self/statm");
    double whole = 0, resident = 0, shared = 0;
    memory >> whole >> resident >> shared;
    return (resident - shared) * double(sysconf(_SC_PAGESIZE)) / (1024 * 1024);
}

class Tour
{
public:
    explicit Tour(LaunchOptions options)
    {
        std::filesystem::remove_all(_folder);
        Files::SetPlayerFolder(_folder);
        _engine.emplace(EngineOptions{.Window = {.Width = 2400, .Height = 1080}, .ContentFolder = ContentPath()});
        _engine->Streams.Ended.Subscribe([this] { MeasureFrame(); }).AddTo(_ties);
        _game.emplace(*_engine, std::move(options));
        _player.emplace(*_engine);
        BeginFrame();
        _game->Start().Forget();
    }
    ~Tour()
    {
        _engine->Scenes.CloseAll();
        std::filesystem::remove_all(_folder);
    }

    Stay Visit(const std::function<void(Tour&)>& go, bool rests)
    {
        _longest = _longestDriver = 0;
        go(*this);
        _player->Wait(1);
        Stay stay{.LongestFrame = _longest, .LongestDriver = _longestDriver};
        if (rests)
            stay.AtRest = RestHere();
        stay.TextureMegabytes = DriverTime::TextureMegabytes();
        stay.OtherMegabytes = ProcessMegabytes() - stay.TextureMegabytes;
        return stay;
    }

    // Stories are read to their end meanwhile, and advice is put aside.
    void See(const std::string& path)
    {
        for (int frame = 0; !IsThere(path); ++frame) {
            if (frame == 3000)
                throw std::runtime_error("It never came: " + path);
            for (const char* goesOn : {"Plate/Next", "AvailableUnit/Continue"})
                if (path != goesOn && IsThere(goesOn))
                    _player->Press(goesOn);
            _player->Wait();
        }
    }
    void Press(const std::string& path)
    {
        See(path);
        do {
            _player->Wait(0.5); // until it has come in
            _player->Press(path);
            _player->Wait(0.1);
        } while (path == TakesLoot && IsThere(path)); // first it shows what is still covered
    }
    void WinTheBattle()
    {
        Container& arena = _engine->Scenes.Find("SceneArena")->Services();
        while (!arena.Get<ArenaController>().HasStarted())
            _player->Wait();
        arena.Get<QvSim::SimWorld>().Querier->Bases.TryGetNexus(2)->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
    }
    void MakeLargestMap()
    {
        Press("File/New");
        for (const auto& [field, text] : {std::pair("Name", "large"), {"Size/Width", "128"}, {"Size/Depth", "128"}}) {
            Press(std::string("NewMap/") + field);
            for (int i = 0; i < 2; ++i)
                _player->Press(Key::Backspace);
            _player->Type(text);
        }
        Press("NewMap/Create");
    }

private:
    void BeginFrame()
    {
        _frameStarted = ThreadMilliseconds();
        _driverBefore = DriverTime::Milliseconds();
    }

    // Then it waits as the game does, and pictures are drawn meanwhile.
    void MeasureFrame()
    {
        const double driver = DriverTime::Milliseconds() - _driverBefore;
        const double own = ThreadMilliseconds() - _frameStarted - driver;
        _longestDriver = std::max(_longestDriver, driver);
        _longest = std::max(_longest, own);
        if (!_isResting)
            usleep(useconds_t(std::max(1.0, 16 - own - driver) * 1000));
        BeginFrame();
    }

    Rest RestHere()
    {
        constexpr double SecondsUntouched = 13; // it sets in after ten
        constexpr double SecondsMeasured = 3;
        _isResting = true;
        RunFor(SecondsUntouched);
        const double time = ThreadMilliseconds();
        const double driver = DriverTime::Milliseconds();
        const int pictures = _engine->Graphics.ShownFrames();
        const int looks = RunFor(SecondsMeasured);
        const double driverTime = DriverTime::Milliseconds() - driver;
        _isResting = false;
        return {(ThreadMilliseconds() - time - driverTime) / SecondsMeasured, driverTime / SecondsMeasured,
                looks / SecondsMeasured, (_engine->Graphics.ShownFrames() - pictures) / SecondsMeasured};
    }
    int RunFor(double seconds)
    {
        int frames = 0;
        for (const double end = _engine->Clock.RealTime() + seconds; _engine->Clock.RealTime() < end; ++frames)
            _engine->RunFrame();
        return frames;
    }

    bool IsThere(std::string_view path) const
    {
        const SceneObject* found = _player->TryFind(path);
        const auto* button = found ? found->Get<Button>() : nullptr;
        return found && found->IsActive() && (!button || button->IsInteractable());
    }

    static constexpr const char* TakesLoot = "Buttons/OK";
    const std::string _folder = std::filesystem::temp_directory_path() / ("tour_" + std::to_string(getpid()));
    double _frameStarted = 0;
    double _driverBefore = 0;
    double _longest = 0;
    double _longestDriver = 0;
    bool _isResting = false;
    std::optional<Engine> _engine;
    std::optional<Game> _game;
    std::optional<ScriptedPlayer> _player;
    DisposableGroup _ties;
};

struct Stop {
    const char* Name;
    std::function<void(Tour&)> Go;
};
struct Way {
    LaunchOptions Options;
    std::vector<Stop> Stops;
};

std::function<void(Tour&)> By(const char* button, const char* sees)
{
    return [=](Tour& tour) { tour.Press(button), tour.See(sees); };
}

const Way ThroughTheGame{
    {},
    {
        {"the start", [](Tour& tour) { tour.See("Okay"); }},
        {"the first battle", By("Okay", "Battle/Pause")},
        {"its end", [](Tour& tour) { tour.WinTheBattle(), tour.See("Buttons/OK"); }},
        {"the stages", By("Buttons/OK", "Stage2/Card/Play")},
        {"Loadout", By("Buttons/Loadout", "Chosen/Next")},
        {"home", [](Tour& tour) { tour.Press("NavBar/Back"), tour.Press("NavBar/Back"); }},
        {"World", By("Tabs/World", "WorldRoom")},
        {"a zone's teams", By("Doors/Content/zone_mossy_hall", "Choice/OK")},
        {"Party", [](Tour& tour) { tour.Press("NavBar/Back"), tour.Press("Tabs/Party"); }},
        {"Items", By("Tabs/Items", "ItemsRoom")},
        {"Craft", By("Tabs/Craft", "CraftRoom")},
        {"Shop", [](Tour& tour) { tour.Press("Tabs/Cavern"), tour.Press("Buttons/Shop"); }},
        {"the next battle",
         [](Tour& tour) { tour.Press("NavBar/Back"), tour.Press("Next/Play"), tour.See("Battle/Pause"); }},
        {"back at the stages",
         [](Tour& tour) { tour.WinTheBattle(), tour.Press("Buttons/OK"), tour.See("Stage3/Card/Play"); }},
        {"home again", By("NavBar/Back", "CavernRoom")},
    }};
const Way ThroughTheEditor{{.OpensEditor = true},
                           {
                               {"the editor", [](Tour& tour) { tour.See("File/New"); }},
                               {"its largest map", [](Tour& tour) { tour.MakeLargestMap(); }},
                           }};

// In a process of its own: what is opened there is opened for the first time.
class Journey
{
public:
    Journey(const Way& way, bool rests)
    {
        int ends[2];
        if (pipe(ends) != 0 || (_process = fork()) < 0)
            throw std::runtime_error("No room for another process");
        close(ends[_process ? 1 : 0]);
        _told = ends[0];
        if (_process == 0)
            Go(way, rests, ends[1]);
    }
    std::vector<Stay> Finish() const
    {
        std::vector<Stay> stays;
        for (Stay stay; read(_told, &stay, sizeof stay) == sizeof stay;)
            stays.push_back(stay);
        close(_told);
        waitpid(_process, nullptr, 0);
        return stays;
    }

private:
    [[noreturn]] static void Go(const Way& way, bool rests, int tell)
    {
        try {
            Tour tour(way.Options);
            for (const Stop& stop : way.Stops) {
                const Stay stay = tour.Visit(stop.Go, rests);
                if (write(tell, &stay, sizeof stay) != sizeof stay)
                    break;
            }
        } catch (const std::exception& problem) {
            std::cerr << problem.what() << std::endl;
        }
        _exit(0);
    }

    pid_t _process = 0;
    int _told = 0;
};

// Side by side, since they mostly wait. Only the first one rests.
std::vector<std::vector<Stay>> TravelOften(const Way& way)
{
    constexpr int Times = 3;
    std::vector<Journey> journeys;
    for (int i = 0; i < Times; ++i)
        journeys.emplace_back(way, i == 0);
    std::vector<std::vector<Stay>> all;
    for (const Journey& journey : journeys)
        all.push_back(journey.Finish());
    return all;
}

// Of several journeys the median: others on the machine make some slower.
double Median(const std::vector<std::vector<Stay>>& journeys, std::size_t stop, double Stay::* what)
{
    std::vector<double> all;
    for (const std::vector<Stay>& journey : journeys)
        all.push_back(journey.at(stop).*what);
    std::ranges::sort(all);
    return all[all.size() / 2];
}

void Visit(benchmark::State& state, const Way& way, std::size_t stop)
{
    static std::map<const Way*, std::vector<std::vector<Stay>>> travelled;
    if (!travelled.contains(&way))
        travelled[&way] = TravelOften(way);
    const auto& journeys = travelled[&way];
    for (auto _ : state)
        state.SetIterationTime(Median(journeys, stop, &Stay::LongestFrame) / 1000);
    state.counters["driver ms"] = Median(journeys, stop, &Stay::LongestDriver);
    const Stay& stay = journeys.front()[stop];
    state.counters["rest: ms/s"] = stay.AtRest.OwnMilliseconds;
    state.counters["rest: driver ms/s"] = stay.AtRest.DriverMilliseconds;
    state.counters["rest: looks/s"] = stay.AtRest.Looks;
    state.counters["rest: pictures/s"] = stay.AtRest.Pictures;
    state.counters["textures MB"] = stay.TextureMegabytes;
    state.counters["other MB"] = stay.OtherMegabytes;
}

const bool areListed = [] {
    for (const Way* way : {&ThroughTheGame, &ThroughTheEditor})
        for (std::size_t i = 0; i < way->Stops.size(); ++i)
            benchmark::RegisterBenchmark((std::string("LongestFrame/") + way->Stops[i].Name).c_str(),
                                         [way, i](benchmark::State& state) { Visit(state, *way, i); })
                ->Iterations(1)
                ->UseManualTime()
                ->Unit(benchmark::kMillisecond);
    return true;
}();
} // namespace
