/*
 * Checks the engine's loop: the order of steps within a frame, how long facts about keys last, how
 * quitting waits, and when frames are drawn or left out. Tests of order step an engine by hand and
 * collect what happens in a string. Tests of resting let Run go on in real time instead, where
 * FrameCount notes when frames end and quits after a given moment. Mover supplies a picture that
 * stands still up to a set time and moves from then on.
 */
#include "engine/TestEngine.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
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

// wait and name are taken by value, so they live on in the coroutine while it is suspended; told
// is a reference and has to outlast it.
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
    // The waits were asked for before the step, and each goes on at its own point: NextFrameStart
    // before the scene is loaded, NextFrame after Updated and before LateUpdate. Taking told out
    // leaves the next step an empty string.
    EXPECT_EQ(std::exchange(told, {}), " network began loaded start update updated waited late ended");
    game.Step();
    EXPECT_EQ(std::exchange(told, {}), " network update updated asset late ended")
        << "a new scene is work enough for a frame";
}

TEST(Frame, TellsKeysForOneFrame)
{
    Engine game(TestOptions());
    const auto facts = [&game](Key key) {
        return std::string(game.Keyboard.WentDown(key) ? "down " : "") + (game.Keyboard.IsHeld(key) ? "held " : "") +
               (game.Keyboard.WentUp(key) ? "up" : "");
    };
    game.Step(); // a new window may gain and lose the keys
    game.Input.Send(DeviceEvents::KeyChanged{Key::Z, true});
    game.Step();
    EXPECT_EQ(facts(Key::Z), "down held ");
    game.Step();
    EXPECT_EQ(facts(Key::Z), "held ");
    // The key is still held from before, so three changes fall into one frame: up, down and up
    // again. At its end the key is not held, though it went both ways.
    game.Input.Send(DeviceEvents::KeyChanged{Key::Z, false});
    game.Input.Send(DeviceEvents::KeyChanged{Key::Z, true});
    game.Input.Send(DeviceEvents::KeyChanged{Key::Z, false});
    game.Step();
    EXPECT_EQ(facts(Key::Z), "down up") << "two separate facts";

    // What a text field took is told to nobody else, even if it lets go in the same frame.
    struct Field final : ITextTarget, Referable {
        explicit Field(Keyboard& keyboard) : Keys(keyboard) {}
        void OnTyped(const std::string&) override {}
        // Gives up the focus while the key is being handed over; the key must still not be told as
        // gone down.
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
    // Stays subscribed for the second Run as well, which is why told gets another "saved" there.
    game.LastCalls.OnQuit.Subscribe([&] { game.LastCalls.WaitFor(Say(game.Waits, told, 50, "saved")); });
    game.Streams.Ended.Subscribe([&] { game.Quit(); });
    game.Run();
    EXPECT_EQ(told, "saved");

    // A minute is longer than Run is ready to wait: it must be back within 30 s, without these
    // words.
    game.LastCalls.OnQuit.Subscribe([&] { game.LastCalls.WaitFor(Say(game.Waits, told, 60000, " late")); });
    const double before = game.Clock.RealTime();
    game.Run();
    EXPECT_LT(game.Clock.RealTime() - before, 30);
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
    // Shown through SDL itself, so the engine has to find out on its own. The second step after
    // each change proves that it is told once.
    SDL_ShowWindow(game.Window.Handle());
    game.Step();
    game.Step();
    EXPECT_EQ(told, "hidden back ");
}

namespace
{
// Moves from a moment on, as if somebody far away had sent for it.
struct Mover final : Component {
    double From = 0;
    const Clock* Time = nullptr;

    void Inject(Container& services) override { Time = &services.Get<Clock>(); }
    void Update() override
    {
        // Up to From the position is left alone, so the picture stays still until then.
        if (Time->RealTime() > From)
            Object().Rect()->SetAnchoredPosition({float(Time->RealTime() - From) * 100, 0});
    }
};

void BuildMover(Scene& scene, double from)
{
    SceneObject& canvas = scene.AddObject("Canvas").Add<ScreenCanvas>().Object();
    canvas.AddChild("Mover", [from](SceneObject& object) {
        object.Add<Image>().Rect().Place(Anchor::LowerLeft, {}, {50, 50});
        object.AddWith<Mover>([from](Mover& mover) { mover.From = from; });
    });
}

// Runs for so long, and counts the frames that begin between two moments.
struct FrameCount {
    explicit FrameCount(Engine& game, double end)
    {
        // Holds the address of this object, which must therefore stay in place while the game
        // runs. Quitting happens at the end of a frame, so even a resting game has to take a frame
        // after that moment, or Run would not return.
        game.Streams.Ended.Subscribe([this, &game, end] {
            Times.push_back(game.Clock.RealTime());
            if (Times.back() > end)
                game.Quit();
        });
    }
    auto Between(double from, double to) const
    {
        return std::ranges::count_if(Times, [=](double time) { return time >= from && time < to; });
    }
    std::vector<double> Times;
};

// On a busy machine there are moments in which nothing runs. One good run shows what the engine can do.
template <class Run>
bool HappensAtLeastOnce(Run run)
{
    int tries = 10;
    // Success on the tenth try leaves tries at 1, while the tenth failure brings it to 0.
    while (!run() && --tries > 0) {
    }
    return tries > 0;
}

EngineOptions RealTimeOptions()
{
    EngineOptions options = TestOptions();
    options.Run = Clock::Run::Real;
    return options;
}
} // namespace

TEST(AStillPicture, IsShownOnceUntilTheWindowHasLostIt)
{
    Engine game(TestOptions());
    game.Scenes.Open("Still", [](Scene& scene) { BuildMover(scene, 0.5); });
    const auto shownIn = [&game](int frames) {
        const int before = game.Graphics.ShownFrames();
        for (int i = 0; i < frames; ++i)
            game.Step();
        return game.Graphics.ShownFrames() - before;
    };
    shownIn(2);
    EXPECT_EQ(shownIn(10), 0);

    SDL_Event uncovered{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_EXPOSED}};
    SDL_PushEvent(&uncovered);
    EXPECT_EQ(shownIn(10), 1);
    game.Window.SetSize(700, 400);
    EXPECT_GE(shownIn(3), 1);
    shownIn(10);
    // Before this count 2 + 10 + 10 + 3 + 10 = 35 steps have gone, which must have taken the clock
    // past the 0.5 s at which the Mover sets out.
    EXPECT_EQ(shownIn(10), 10) << "what moves by itself is seen";
}

TEST(Resting, EndsWithThePlayersHandAndWithWhatMovesByItself)
{
    const auto wakes = [](bool isMoving) {
        Engine game(RealTimeOptions());
        // 1000 s lies far beyond the 2.5 s of the run, so there nothing moves and the key has to
        // end the rest.
        game.Scenes.Open("Still", [isMoving](Scene& scene) { BuildMover(scene, isMoving ? 2 : 1000); });
        const FrameCount frames(game, 2.5);
        // Where something moves, the key counts as pressed already, so no event is sent.
        bool hasPressed = isMoving;
        game.Streams.Ended.Subscribe([&] {
            SDL_Event key{.type = SDL_KEYDOWN};
            if (game.Clock.RealTime() > 2 && !std::exchange(hasPressed, true))
                SDL_PushEvent(&key);
        });
        game.Run();
        // Needs no second try: a busy machine makes frames fewer, not more.
        EXPECT_LE(frames.Between(1.6, 2), 5);
        // At 5 frames in 0.4 s, this span of 0.35 s would hold about 4, so 8 show that the game is
        // awake.
        return frames.Between(2.15, 2.5) >= 8;
    };
    for (const bool isMoving : {false, true})
        EXPECT_TRUE(HappensAtLeastOnce([&] { return wakes(isMoving); }));
}

TEST(Resting, HoldsNobodyUpWhoGoesOnInTheNextFrame)
{
    const auto staysAwake = [] {
        Engine game(RealTimeOptions());
        const FrameCount frames(game, 1.6);
        // Has a name because the coroutine uses the captures of the lambda object, which must live
        // until the work is done.
        const auto work = [&game]() -> Task<> {
            while (game.Clock.RealTime() < 1.5)
                co_await game.Waits.NextFrameStart();
        };
        work().Forget();
        game.Run();
        return frames.Between(1.2, 1.5) >= 8;
    };
    EXPECT_TRUE(HappensAtLeastOnce(staysAwake));
}

TEST(HiddenWindow, SleepsUnlessOthersCountOnIt)
{
    const auto countFrames = [](bool isNeeded) {
        Engine game(RealTimeOptions());
        const auto presence = isNeeded ? game.RequestPresence() : nullptr;
        game.Window.Hide();
        const FrameCount frames(game, 1);
        game.Run();
        return frames.Between(0.2, 1);
    };
    EXPECT_LE(countFrames(false), 2);
    EXPECT_TRUE(HappensAtLeastOnce([&] { return countFrames(true) >= 4; }));
}
