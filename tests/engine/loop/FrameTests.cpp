#include "engine/TestEngine.h"
#include <SDL_events.h>
#include <SDL_video.h>
#include <gtest/gtest.h>

namespace
{
struct Stepper final : Component {
    std::string* Told = nullptr;

    void Start() override { *Told += " start"; }
    void Update() override { *Told += " update"; }
    void LateUpdate() override { *Told += " late"; }
};

Task<> Wait(Task<> wait, std::string& told, std::string name)
{
    co_await wait;
    told += " " + name;
}
} // namespace

TEST(Frame, TakesItsStepsInOrder)
{
    Engine game(TestOptions());
    std::string told;
    game.Streams.NetworkTick.Subscribe([&] { told += " network"; });
    game.Streams.Updated.Subscribe([&] { told += " updated"; });
    game.Streams.Ended.Subscribe([&] { told += " ended"; });
    game.Scenes.Register("Test", [&](Scene& scene) {
        scene.AddObject("stepper").AddWith<Stepper>([&](Stepper& stepper) { stepper.Told = &told; });
    });
    Wait(game.Scenes.LoadAlone("Test"), told, "loaded").Forget();
    Wait(game.Waits.NextFrame(), told, "waited").Forget();
    Wait(game.Waits.NextFrameStart(), told, "began").Forget();
    const auto fonts = game.Assets.Contents().Find("fonts/DejaVuSans");
    ASSERT_TRUE(fonts);
    Wait(game.Assets.Load<std::string>("fonts/DejaVuSans"), told, "asset").Forget();

    game.Step();
    EXPECT_EQ(std::exchange(told, {}), " network began loaded start update updated waited asset late ended");
    game.Step();
    EXPECT_EQ(std::exchange(told, {}), " network update updated late ended");
}

TEST(Frame, TellsKeysForOneFrame)
{
    Engine game(TestOptions());
    const auto facts = [&game](Key key) {
        return std::string(game.Keyboard.WentDown(key) ? "down " : "") + (game.Keyboard.IsHeld(key) ? "held " : "") +
               (game.Keyboard.WentUp(key) ? "up" : "");
    };
    game.Input.Send(DeviceEvents::KeyChanged{Key::Z, true});
    game.Step();
    EXPECT_EQ(facts(Key::Z), "down held ");
    game.Step();
    EXPECT_EQ(facts(Key::Z), "held ");
    game.Input.Send(DeviceEvents::KeyChanged{Key::Z, false});
    game.Input.Send(DeviceEvents::KeyChanged{Key::Z, true});
    game.Input.Send(DeviceEvents::KeyChanged{Key::Z, false});
    game.Step();
    EXPECT_EQ(facts(Key::Z), "down up") << "two separate facts";

    // What a text field took is told to nobody else, even if it lets go in the same frame.
    struct Field final : ITextTarget, Referable {
        explicit Field(Keyboard& keyboard) : Keys(keyboard) {}
        void OnTyped(const std::string&) override {}
        void OnKey(Key) override { Keys.SetFocus(nullptr); }
        void OnFocus(bool) override {}
        Keyboard& Keys;
    } field(game.Keyboard);
    game.Keyboard.SetFocus(&field);
    game.Input.Send(DeviceEvents::KeyChanged{Key::Z, true});
    game.Step();
    EXPECT_EQ(facts(Key::Z), "held ");
}

namespace
{
Task<> Say(FrameWaits& waits, std::string& told, double milliseconds, std::string words)
{
    co_await waits.Delay(milliseconds, DelayClock::Real);
    told += words;
}
} // namespace

TEST(Quitting, WaitsForLastCallsButNotForLong)
{
    EngineOptions options = TestOptions();
    options.Run = Clock::Run::Real;
    Engine game(options);
    std::string told;
    game.LastCalls.OnQuit.Subscribe([&] { game.LastCalls.WaitFor(Say(game.Waits, told, 50, "saved")); });
    game.Streams.Ended.Subscribe([&] { game.Quit(); });
    game.Run();
    EXPECT_EQ(told, "saved");

    game.LastCalls.OnQuit.Subscribe([&] { game.LastCalls.WaitFor(Say(game.Waits, told, 60000, " late")); });
    const double before = game.Clock.RealTime();
    game.Run();
    EXPECT_LT(game.Clock.RealTime() - before, 2);
    EXPECT_EQ(told, "savedsaved");
}

TEST(HiddenWindow, IsToldAndNotDrawn)
{
    Engine game(TestOptions());
    std::string told;
    game.Screen.OnPause.Subscribe([&](bool isHidden) { told += isHidden ? "hidden " : "back "; });
    game.Step();
    game.Window.Hide();
    game.Step();
    game.Step();
    SDL_ShowWindow(game.Window.Handle());
    game.Step();
    game.Step();
    EXPECT_EQ(told, "hidden back ");
}

TEST(Resting, DrawsSeldomUntilThePlayerDoesSomething)
{
    EngineOptions options = TestOptions();
    options.Run = Clock::Run::Real;
    Engine game(options);
    const auto rest = game.RequestRest();
    std::vector<double> frames;
    const auto countBetween = [&frames](double from, double to) {
        return std::ranges::count_if(frames, [=](double time) { return time >= from && time < to; });
    };
    bool hasPressed = false;
    game.Streams.Ended.Subscribe([&] {
        const double now = game.Clock.RealTime();
        frames.push_back(now);
        if (now > 1.6 && !std::exchange(hasPressed, true)) {
            SDL_Event key{.type = SDL_KEYDOWN};
            SDL_PushEvent(&key);
        }
        if (now > 2)
            game.Quit();
    });
    game.Run();
    EXPECT_LE(countBetween(1.2, 1.6), 5);
    EXPECT_GE(countBetween(1.7, 2), 8) << "awake";
}
