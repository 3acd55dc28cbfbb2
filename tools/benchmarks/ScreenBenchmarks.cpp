// Goes through the whole game as somebody new does. Each stop tells the longest frame on the way there, what the game
// takes once nobody has touched it for ten seconds, and how much its pictures take then.
#include "arena/battle/ArenaController.h"
#include "base/ContentPath.h"
#include "base/Files.h"
#include "engine/draw/Atlas.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "shell/Game.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>
#include <unistd.h>

namespace
{
// In milliseconds, so that a busy machine makes little difference.
double ProcessorTime(clockid_t whose)
{
    timespec time{};
    clock_gettime(whose, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1000000;
}

struct Rest { // of a screen, for each second
    double ProcessorMilliseconds;
    double Looks;
    double Pictures;
};

class Tour
{
public:
    struct Stop {
        const char* Name;
        std::vector<std::string> Presses;
        std::string Sees;
    };

    Tour()
    {
        std::filesystem::remove_all(_folder);
        Files::SetPlayerFolder(_folder);
        _engine.emplace(EngineOptions{.ContentFolder = ContentPath()});
        _engine->DrawsFrames = false;
        _engine->Streams.Ended.Subscribe([this] { MeasureFrame(); }).AddTo(_ties);
        _game.emplace(*_engine);
        _player.emplace(*_engine);
        _frameStarted = ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
        _game->Start().Forget();
    }
    ~Tour()
    {
        _engine->Scenes.CloseAll();
        std::filesystem::remove_all(_folder);
    }

    // The longest frame on the way, in milliseconds.
    double GoTo(const Stop& stop)
    {
        _longest = _longestMakingRoom = 0;
        for (const std::string& button : stop.Presses)
            if (button == "a victory")
                WinTheBattle();
            else
                Press(button);
        WaitFor(stop.Sees);
        _player->Wait(1);
        return _longest;
    }

    Rest RestHere()
    {
        constexpr double SecondsUntouched = 10;
        constexpr double SecondsMeasured = 3;
        _engine->DrawsFrames = true;
        RunFor(SecondsUntouched);
        const double time = ProcessorTime(CLOCK_PROCESS_CPUTIME_ID);
        const int pictures = _engine->Graphics.ShownFrames();
        const int looks = RunFor(SecondsMeasured);
        const Rest rest{(ProcessorTime(CLOCK_PROCESS_CPUTIME_ID) - time) / SecondsMeasured, looks / SecondsMeasured,
                        (_engine->Graphics.ShownFrames() - pictures) / SecondsMeasured};
        _engine->DrawsFrames = false;
        _frameStarted = ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
        return rest;
    }

    // On the same way: a frame in which the driver had to make room for more pictures. Without a graphics card that
    // takes it far longer than all the rest.
    double LongestMakingRoom() const { return _longestMakingRoom; }
    int PicturePages() { return _engine->Graphics.List().Pictures().PageCount(); }

private:
    // All that the game does for a frame, but not what the driver does to show it. Then it waits as the game does, and
    // pictures are drawn meanwhile.
    void MeasureFrame()
    {
        if (_engine->DrawsFrames)
            return;
        DrawList& list = _engine->Graphics.BeginFrame();
        _engine->Painter.Draw(_engine->Scenes.GetHooks(), list);
        _engine->Canvases.Draw(list);
        const double milliseconds = ProcessorTime(CLOCK_THREAD_CPUTIME_ID) - _frameStarted;
        const bool madeRoom = PicturePages() > std::exchange(_pages, PicturePages());
        double& longest = madeRoom ? _longestMakingRoom : _longest;
        longest = std::max(longest, milliseconds);
        usleep(useconds_t(std::max(1.0, 16 - milliseconds) * 1000));
        _frameStarted = ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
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
    // Stories are read to their end meanwhile, and advice is put aside.
    void WaitFor(const std::string& path)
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
        WaitFor(path);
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

    static constexpr const char* TakesLoot = "Buttons/OK";
    const std::string _folder = std::filesystem::temp_directory_path() / ("tour_" + std::to_string(getpid()));
    double _frameStarted = ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
    double _longest = 0;
    double _longestMakingRoom = 0;
    int _pages = 0;
    std::optional<Engine> _engine;
    std::optional<Game> _game;
    std::optional<ScriptedPlayer> _player;
    DisposableGroup _ties;
};

const std::vector<Tour::Stop> Stops = {
    {"the start", {}, "Okay"},
    {"the first battle", {"Okay"}, "Battle/Pause"},
    {"its end", {"a victory"}, "Buttons/OK"},
    {"the stages", {"Buttons/OK"}, "Stage2/Card/Play"},
    {"Loadout", {"Buttons/Loadout"}, "Chosen/Next"},
    {"home", {"NavBar/Back", "NavBar/Back"}, "CavernRoom"},
    {"World", {"Tabs/World"}, "Tabs/World"},
    {"Party", {"Tabs/Party"}, "Tabs/Party"},
    {"Items", {"Tabs/Items"}, "Tabs/Items"},
    {"Craft", {"Tabs/Craft"}, "Tabs/Craft"},
    {"the next battle", {"Tabs/Cavern", "Next/Play"}, "Battle/Pause"},
    {"home again", {"a victory", "Buttons/OK", "NavBar/Back"}, "CavernRoom"},
};

// Each needs those before it, also when only some are asked for.
void Visit(benchmark::State& state, std::size_t number)
{
    static Tour tour;
    static std::size_t next = 0;
    for (auto _ : state) {
        for (; next < number; ++next)
            tour.GoTo(Stops[next]);
        state.SetIterationTime(tour.GoTo(Stops[next++]) / 1000);
    }
    state.counters["ms_making_room"] = tour.LongestMakingRoom();
    const Rest rest = tour.RestHere();
    state.counters["resting_ms_a_second"] = rest.ProcessorMilliseconds;
    state.counters["looks_a_second"] = rest.Looks;
    state.counters["pictures_a_second"] = rest.Pictures;
    state.counters["picture_pages"] = tour.PicturePages();
}

const bool areListed = [] {
    for (std::size_t i = 0; i < Stops.size(); ++i)
        benchmark::RegisterBenchmark((std::string("LongestFrame/") + Stops[i].Name).c_str(), Visit, i)
            ->Iterations(1)
            ->UseManualTime()
            ->Unit(benchmark::kMillisecond);
    return true;
}();
} // namespace
