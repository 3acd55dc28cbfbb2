/*
 * Builds a strip of four buttons, wider than its view, and moves it by finger, by force and by
 * dragging a button. What is checked is the content's X, where 0 shows the beginning and negative
 * values show what lies further right. A released strip glides on and slows down, and both ends
 * give way by a limited amount.
 */
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenCanvas.h"
#include "look/Build.h"
#include "spare/look/ScrollViewLite.h"

#include <gtest/gtest.h>

namespace
{
// A strip of 1200 units in a view of 600; units are pixels.
struct Strip : testing::Test {
    Engine Game{TestOptions(1280, 720)};
    ScriptedPlayer Player{Game};
    ScrollViewLite* View = nullptr;

    void SetUp() override
    {
        Game.Scenes.Open("Strip", [this](Scene& scene) {
            View = &AddStrip(AddScreenCanvas(scene, "Canvas").Object(), "Strip", 0);
            View->Rect().SetSizeDelta({600, 200});
            for (const char* name : {"One", "Two", "Three", "Four"})
                AddButton(View->Content->Object(), name, Plate::Blue, name).Rect().SetSizeDelta({300, 100});
        });
        Player.Wait();
        Player.Wait();
    }
    float Place() const { return View->Content->AnchoredPosition().X; }
};
} // namespace

TEST_F(Strip, RunsOnAfterAPushAndSlowsDown)
{
    Player.PutDown(0, {640, 300}); // below the buttons
    Player.Move(0, {680, 300});
    ASSERT_EQ(Place(), 40);
    // The lift is sent directly and the place is noted at once, so the first step below is
    // measured from where the finger let go.
    Game.Input.Send(DeviceEvents::Finger{0, {680, 300}, TouchPhase::Ended});
    float before = Place();
    std::vector<int> steps;
    for (int frame = 0; frame < 9; ++frame) {
        Player.Wait();
        steps.push_back(static_cast<int>(Place() - std::exchange(before, Place())));
    }
    EXPECT_EQ(steps, (std::vector{8, 6, 5, 4, 3, 2, 1, 0, 0}));
}

TEST_F(Strip, StopsALittleBeyondItsEnds)
{
    View->ForceScrollXOffset(200);
    EXPECT_EQ(Place(), -200);
    // The end proper is at 600 - 1200 = -600. Even a huge offset goes just 97 beyond it, and
    // likewise 97 beyond 0 on the other side.
    View->ForceScrollXOffset(10000);
    EXPECT_EQ(Place(), -697);
    View->ForceScrollXOffset(-10000);
    EXPECT_EQ(Place(), 97);
    View->Object().SetActive(false);
    EXPECT_EQ(Place(), 0);
}

TEST_F(Strip, IsDraggedByTheButtonsOnItWithoutPressingThem)
{
    int presses = 0;
    Player.Find("One").Get<Button>()->OnPress.Subscribe([&presses] { ++presses; });
    Player.Drag("One", {-100, 0});
    // The strip may run on after the drag, so -100 is the least it must have moved.
    EXPECT_LE(Place(), -100);
    EXPECT_EQ(presses, 0);
}
