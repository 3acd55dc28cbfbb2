#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Calm.h"
#include "engine/ui/ClipArea.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerHandlers.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/SubCanvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchArea.h"
#include <gtest/gtest.h>

namespace
{
std::string Told;

std::string Read()
{
    return std::exchange(Told, {});
}

struct Says : Component {
    void Say(const std::string& what, const PointerEvent& event)
    {
        Told += (Told.empty() ? "" : " ") + Object().Name + "." + what;
        if (event.Pointer != PointerEvent::LeftMouse)
            Told += std::to_string(event.Pointer);
        Last = event;
    }
    PointerEvent Last;
};
struct TakesDown final : Says, IPointerHandler {
    void OnPointerDown(const PointerEvent& event) override
    {
        Say("down", event);
        if (PassesOnTo)
            event.PassOn(*PassesOnTo);
    }
    void OnPointerUp(const PointerEvent& event) override { Say("up", event); }
    SceneObject* PassesOnTo = nullptr;
};
struct TakesPress final : Says, IPressHandler {
    void OnPointerPress(const PointerEvent& event) override { Say("press", event); }
    bool TakesQuickPresses() const override { return IsQuick; }
    bool IsQuick = false;
};
struct TakesDrag final : Says, IDragHandler {
    void OnBeginDrag(const PointerEvent& event) override { Say("begin", event); }
    void OnDrag(const PointerEvent& event) override { Say("drag", event); }
    void OnEndDrag(const PointerEvent& event) override { Say("end", event); }
};
struct TakesHover final : Says, IHoverHandler {
    void OnPointerEnter(const PointerEvent& event) override { Say("enter", event); }
    void OnPointerExit(const PointerEvent& event) override { Say("exit", event); }
};

// An area from x to x + width, as high as the canvas. Canvas units are pixels.
SceneObject& AddArea(SceneObject& parent, const std::string& name, float x, float width)
{
    auto& image = parent.AddChild(name).Add<Image>();
    image.Rect().Place(Anchor::LowerLeft, {x, 0}, {width, 360});
    return image.Object();
}

struct PointerRules : testing::Test {
    Engine Game{TestOptions()};
    ScriptedPlayer Player{Game};

    void Open(const std::function<void(SceneObject& canvas)>& build)
    {
        Game.Scenes.Open("Areas", [&](Scene& scene) {
            auto& canvas = scene.AddObject("Canvas").Add<ScreenCanvas>();
            canvas.LeastSize = {640, 360};
            build(canvas.Object());
        });
        Player.Wait();
        Read();
    }
    void Mouse(float x, bool isDown)
    {
        Game.Input.Send(DeviceEvents::MouseButton{{x, 100}, PointerButton::Left, isDown});
        Player.Wait();
    }
    void MouseTo(float x)
    {
        Game.Input.Send(DeviceEvents::MouseMoved{{x, 100}});
        Player.Wait();
    }
};
} // namespace

TEST_F(PointerRules, PressAndDragExcludeEachOther)
{
    // The handle has the drag, the button in it the press.
    Open([](SceneObject& canvas) {
        SceneObject& handle = AddArea(canvas, "handle", 0, 400);
        handle.Add<TakesDrag>();
        SceneObject& button = AddArea(handle, "button", 0, 200);
        button.Add<TakesDown>();
        button.Add<TakesPress>();
        AddArea(button, "label", 0, 100);
    });
    struct Case {
        std::vector<float> Path;
        const char* Expected;
    };
    const Case cases[] = {
        {{50, 50}, "button.down button.up button.press"},
        {{50, 60}, "button.down button.up button.press"},
        {{50, 61}, "button.down handle.begin handle.drag button.up handle.end"},
        {{50, 55, 150, 151, 50}, "button.down handle.begin handle.drag handle.drag handle.drag button.up handle.end"},
        {{250, 255}, ""},
        {{250, 500}, "handle.begin handle.drag handle.end"},
    };
    for (const Case& c : cases) {
        Player.Wait(Pointers::SecondsOfDoubleTap);
        Mouse(c.Path.front(), true);
        for (const float x : c.Path)
            MouseTo(x);
        Mouse(c.Path.back(), false);
        EXPECT_EQ(Read(), c.Expected) << c.Path.front() << " to " << c.Path.back();
    }
}

TEST_F(PointerRules, APressMayEndOnTheSmallerButtonInsideIt)
{
    Open([](SceneObject& canvas) {
        SceneObject& card = AddArea(canvas, "card", 0, 400);
        card.Add<TakesPress>();
        AddArea(card, "small", 200, 200).Add<TakesPress>();
    });
    struct Case {
        float Down, Up;
        const char* Expected;
    };
    for (const Case& c : {Case{100, 300, "card.press"}, Case{300, 300, "small.press"}, Case{300, 100, ""}}) {
        Player.Wait(Pointers::SecondsOfDoubleTap);
        Mouse(c.Down, true);
        Mouse(c.Up, false);
        EXPECT_EQ(Read(), c.Expected) << c.Down << " to " << c.Up;
    }
}

TEST_F(PointerRules, TheSecondTapOfTwoReachesOnlyWhatIsMadeForIt)
{
    Open([](SceneObject& canvas) {
        AddArea(canvas, "buy", 0, 100).Add<TakesPress>();
        AddArea(canvas, "other", 100, 100).Add<TakesPress>();
        AddArea(canvas, "train", 300, 100).Add<TakesPress>().IsQuick = true;
    });
    struct Case {
        float Place;
        double SecondsBefore;
        const char* Expected;
    };
    for (const Case& c :
         {Case{50, 1, "buy.press"}, Case{50, 0.1, ""}, Case{55, 0.1, ""}, // what did nothing is no press
          Case{50, 0.2, "buy.press"}, Case{120, 0, "other.press"}, Case{350, 0, "train.press"},
          Case{350, 0, "train.press"}}) {
        Player.Wait(c.SecondsBefore);
        Mouse(c.Place, true);
        Mouse(c.Place, false);
        EXPECT_EQ(Read(), c.Expected) << c.Place << " after " << c.SecondsBefore;
    }
    Player.PressAtOnce({50, 100});
    EXPECT_EQ(Read(), "buy.press");
    for (const bool isDown : {true, false})
        Game.Input.Send(DeviceEvents::MouseButton{{50, 100}, PointerButton::Left, isDown});
    Game.Step(0.6);
    EXPECT_EQ(Read(), "") << "this frame took long: nobody has seen yet what the first tap did";

    Player.Wait(1);
    for (int frame = 0; frame < 18; ++frame) { // a tap every 0.4 seconds on a slow device
        if (frame % 6 < 2)
            Game.Input.Send(DeviceEvents::MouseButton{{50, 100}, PointerButton::Left, frame % 6 == 0});
        Game.Step(0.4 / 6);
    }
    EXPECT_EQ(Read(), "buy.press buy.press buy.press");
}

// The first tap brings something new to its place, as windows and menus do.
TEST_F(PointerRules, WhoTapsOnReachesNothingNewForASecond)
{
    struct Case {
        const char* First;
        std::vector<double> Pauses; // before each of the next taps
        const char* Expected;
    };
    for (const Case& c :
         {Case{"buy", {0.2, 0.2, 0.2, 0.2}, ""}, Case{"buy", {0.2, 0.4}, "new.press"},
          Case{"buy", {0.2, 0.2, 0.2, 0.2, 0.2, 0.2}, "new.press"}, Case{"priced", {0.4}, "new.press"},
          Case{"train", {0.1, 0.1, 0.1}, ""}, Case{"train", {0.45}, ""}, Case{"train", {0.55}, "new.press"}}) {
        Open([&c](SceneObject& canvas) {
            const std::string first = c.First;
            SceneObject& button = AddArea(canvas, first, 0, 100);
            button.Add<TakesPress>().IsQuick = first == "train";
            if (first == "priced") // a price hears each press of its button
                button.Add<TakesPress>().IsQuick = true;
        });
        Player.Press(Vector2{50, 100});
        AddArea(*Player.Find(c.First).Parent(), "new", 0, 100).Add<TakesPress>();
        Read();
        for (const double pause : c.Pauses) {
            Player.Wait(pause);
            Player.PressAtOnce({50, 100});
        }
        EXPECT_EQ(Read(), c.Expected) << c.First << " and " << c.Pauses.size() << " more";
        Game.Scenes.CloseAll();
    }
}

TEST_F(PointerRules, WhatAwaitsCalmTakesNoTouchBefore)
{
    Open([](SceneObject& canvas) {
        SceneObject& window = AddArea(canvas, "window", 0, 200);
        AddArea(window, "ok", 0, 100).Add<TakesPress>();
        AddArea(canvas, "other", 300, 100).Add<TakesPress>();
    });
    struct Case {
        const char* Who;
        bool IsTapping; // when it comes
        float AtMost;
        std::vector<double> Pauses; // before each tap on it
        const char* Expected;
    };
    for (const Case& c :
         {Case{"means what lay there", false, 0.8f, {0.2}, ""},
          Case{"taps on what he sees", false, 0.8f, {0.05, 0.35}, "ok.press"},
          Case{"taps on", true, 0.8f, {0.2, 0.2, 0.2}, ""}, Case{"has stopped", true, 0.8f, {0.2, 0.55}, "ok.press"},
          Case{"goes on though he has seen it", true, 0.8f, {0.1, 0.4, 0.4}, "ok.press"},
          Case{"is asked whether he means it", true, 3, {0.3, 0.4, 0.4, 0.4, 0.4}, ""}}) {
        Player.Wait(2);
        if (c.IsTapping)
            Player.PressAtOnce({350, 100});
        Calm::Await(Player.Find("window"), 0.5f, c.AtMost);
        Game.Step(2); // nobody has seen it yet
        Read();
        for (const double pause : c.Pauses) {
            Player.Wait(pause);
            Player.PressAtOnce({50, 100});
        }
        EXPECT_EQ(Read(), c.Expected) << "who " << c.Who;
    }
}

TEST_F(PointerRules, PressNeedsBothEndsOnTheObject)
{
    Open([](SceneObject& canvas) {
        AddArea(canvas, "left", 0, 200).Add<TakesPress>();
        AddArea(canvas, "right", 200, 200).Add<TakesPress>();
    });
    Mouse(195, true);
    Mouse(205, false);
    EXPECT_EQ(Read(), "");
    Mouse(100, true);
    Player.Find("left").SetActive(false);
    Mouse(100, false);
    EXPECT_EQ(Read(), "") << "an inactive object gets nothing more";
}

TEST_F(PointerRules, EachFingerIsAPointerOfItsOwn)
{
    Open([](SceneObject& canvas) {
        AddArea(canvas, "left", 0, 200).Add<TakesDrag>();
        AddArea(canvas, "right", 200, 200).Add<TakesDown>();
    });
    Player.PutDown(5, {100, 100});
    Player.PutDown(3, {300, 100});
    Player.Move(5, {140, 100});
    EXPECT_EQ(Game.Input.Touches().size(), 2u);
    Player.Lift(3);
    Player.Lift(5);
    Player.PutDown(9, {300, 100});
    EXPECT_EQ(Read(), "right.down1 left.begin0 left.drag0 right.up1 left.end0 right.down0");
}

TEST_F(PointerRules, TheTopmostVisibleGraphicIsHit)
{
    struct Case {
        const char* What;
        std::function<void(SceneObject& below, SceneObject& above)> Change;
        const char* Expected;
    };
    const Case cases[] = {
        {"later siblings", [](SceneObject&, SceneObject&) {}, "above.press"},
        {"a sorting order", [](SceneObject& below, SceneObject&) { below.Add<SubCanvas>().SortingOrder = 1; },
         "below.press"},
        {"takes no hits", [](SceneObject&, SceneObject& above) { above.Get<Image>()->TakesHits = false; },
         "below.press"},
        {"too clear",
         [](SceneObject&, SceneObject& above) {
             above.Get<Image>()->Tint.A = 0.4f;
             above.Get<Image>()->HitOpacity = 0.5f;
         },
         "below.press"},
        {"solid where a stretched picture has its middle",
         [](SceneObject&, SceneObject& above) {
             above.Get<Image>()->Picture = Picture::FromSvg(
                 "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 10 10\"><path d=\"M1 0h1v10h-1z\"/></svg>",
                 {10, 10}, {.Border = {.Left = 1, .Right = 8}});
             above.Get<Image>()->HitOpacity = 0.5f;
         },
         "above.press"},
        {"clipped",
         [](SceneObject& below, SceneObject& above) {
             SceneObject& window = AddArea(*below.Parent(), "window", 300, 100);
             window.Get<Image>()->TakesHits = false;
             window.Add<ClipArea>();
             above.SetParent(&window, SceneObject::Keep::WorldPlacement);
         },
         "below.press"},
    };
    for (const Case& c : cases) {
        Open([&c](SceneObject& canvas) {
            SceneObject& below = AddArea(canvas, "below", 0, 200);
            below.Add<TakesPress>();
            SceneObject& above = AddArea(canvas, "above", 0, 200);
            above.Add<TakesPress>();
            c.Change(below, above);
        });
        Player.Press(Vector2{100, 100});
        EXPECT_EQ(Read(), c.Expected) << c.What;
        Game.Scenes.CloseAll();
    }
}

TEST_F(PointerRules, HoverFollowsWhatLiesUnderTheMouse)
{
    Open([](SceneObject& canvas) {
        SceneObject& panel = AddArea(canvas, "panel", 0, 300);
        panel.Add<TakesHover>();
        AddArea(panel, "a", 0, 100).Add<TakesHover>();
        AddArea(panel, "b", 100, 100).Add<TakesHover>();
    });
    MouseTo(50);
    EXPECT_EQ(Read(), "a.enter panel.enter");
    MouseTo(150);
    EXPECT_EQ(Read(), "a.exit b.enter");
    Player.Find("b").SetActive(false);
    Player.Wait();
    EXPECT_EQ(Read(), "") << "the panel is still there";
    Player.Find("panel").Rect()->SetAnchoredPosition({400, 0});
    Player.Wait();
    EXPECT_EQ(Read(), "panel.exit") << "it moved away under the resting mouse";
}

TEST_F(PointerRules, ADownCanBePassedOn)
{
    Open([](SceneObject& canvas) {
        SceneObject& outer = AddArea(canvas, "outer", 0, 300);
        outer.Add<TakesDown>();
        AddArea(outer, "inner", 0, 100).Add<TakesDown>().PassesOnTo = &outer;
    });
    Mouse(50, true);
    Mouse(500, false);
    EXPECT_EQ(Read(), "inner.down outer.down inner.up outer.up");
}

TEST_F(PointerRules, ReachTheWorldBehindTheScreen)
{
    Open([](SceneObject& canvas) {
        Scene& scene = canvas.GetScene();
        scene.AddObject("camera").Add<Camera>().Aim({0, 10, 0}, {0, -1, 0});
        SceneObject& ground = scene.AddObject("ground");
        ground.Add<TouchArea>().MakeGround();
        ground.Add<TakesPress>();
        SceneObject& tower = scene.AddObject("tower");
        tower.SetLocalPosition({0, 1, 0});
        tower.Add<TouchArea>().Size = {2, 2, 2};
        tower.Add<TakesPress>();
        AddArea(canvas, "button", 0, 100).Add<TakesPress>();
    });
    Player.Press(Vector2{50, 180});
    Player.Press(Vector2{320, 180});
    Player.Press(Vector2{500, 180});
    EXPECT_EQ(Read(), "button.press tower.press ground.press");
    const PointerEvent& onTower = Player.Find("tower").Get<TakesPress>()->Last;
    EXPECT_EQ(onTower.WorldPoint, Vector3(0, 2, 0));
    EXPECT_EQ(onTower.WorldNormal, Vector3(0, 1, 0));
    EXPECT_NEAR(Player.Find("ground").Get<TakesPress>()->Last.WorldPoint.Y, 0, 1e-4);
}

TEST_F(PointerRules, FindTheLinkInAText)
{
    Open([](SceneObject& canvas) {
        Text& text = canvas.AddChild("text").Add<Text>();
        text.Style.Size = 20;
        text.Set("See <link=\"https://a.example\">one</link> or <link=\"b\">another</link>");
        text.Rect().Place(Anchor::UpperRight, {0, 0}, {400, 100});
        text.Style.Alignment = TextAlignment::Right;
    });
    const Text& text = *Player.Find("text").Get<Text>();
    ASSERT_EQ(text.Links().size(), 2u);
    EXPECT_EQ(text.LinkAt({620, 310}), 1) << "the last word";
    EXPECT_EQ(text.LinkAt({620, 350}), -1) << "above the line";
    EXPECT_EQ(text.LinkAt({300, 310}), -1);
}
