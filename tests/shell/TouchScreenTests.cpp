/*
 * Drives a battle in a phone-sized window by pushing raw SDL events, and checks what fingers, the
 * wheel and a lost focus do to camera, cards and menu. The fixture starts the battle, turns the
 * tests' screen places into SDL's coordinates and lets the game run after each event. Camera tests
 * remember the ground under a screen point and ask for it again after the gesture; card tests
 * count the slugs that are still in the pen.
 */
#include "shell/TestGame.h"
#include "sim/players/TrainedSlugPen.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/input/GroundPoint.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace QvSim;

// A phone or a desktop as the system tells it: everything comes as events of the window's devices.
struct TouchScreen : testing::Test, TestGame {
    TouchScreen() : TestGame({}, 844, 390)
    {
        WaitForBattle();
        Player.Wait(1.5);
    }

    void Tell(SDL_Event event)
    {
        SDL_PushEvent(&event);
        Player.Wait();
    }
    // Places in the tests are pixels counted from the bottom, while SDL gives a finger as a
    // fraction of the window counted from the top. On 844 x 390, {422, 100} is sent as x = 0.5 and
    // y = 1 - 100 / 390, about 0.74.
    void Finger(Uint32 type, int finger, Vector2 place)
    {
        SDL_Event event{.tfinger = {.type = type}};
        // SDL doesn't promise that finger ids are small or start at zero, so finger 0 comes as
        // 1000 here.
        event.tfinger.fingerId = 1000 + finger;
        event.tfinger.x = place.X / Engine.Screen.Size().X;
        event.tfinger.y = 1 - place.Y / Engine.Screen.Size().Y;
        Tell(event);
    }
    void PutDown(int finger, Vector2 place) { Finger(SDL_FINGERDOWN, finger, place); }
    void Move(int finger, Vector2 place) { Finger(SDL_FINGERMOTION, finger, place); }
    void Lift(int finger, Vector2 place) { Finger(SDL_FINGERUP, finger, place); }
    void LoseFocus() { Tell({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}}); }
    // Unlike a finger, the wheel event has its mouse in whole pixels, but it also counts from the
    // top: a height of 240 becomes 150 in a window 390 high.
    void Turn(Vector2 mouse, float wheel)
    {
        SDL_Event event{.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = wheel}};
        event.wheel.mouseX = int(mouse.X);
        event.wheel.mouseY = int(Engine.Screen.Size().Y - mouse.Y);
        Tell(event);
    }

    Vector3 GroundAt(Vector2 screen) { return GroundPoint(Get<Camera>(), screen); }
    float Zoom() { return Get<ArenaCameraViewController>().CameraController().CurrentZoomDist(); }
    bool IsMenuOpen() { return Player.Find("Options").IsActive(); }
    SimPlayer& Me() { return Get<ArenaTeamManager>().LocalPlayer.Value()->Player; }
    // Orders a slug at a home slot as a player would, by tapping the slot and then the menu, and
    // plays on until it is in the pen. The card tests need it, since their card stands for a slug
    // that waits there.
    void TrainASlug()
    {
        Player.Press(SeenAt(SlotCalled("slot_home_1").Position));
        Player.Wait(0.3);
        Player.Press("Options/slug_dotling");
        ASSERT_TRUE(PlayUntil([this] { return Me().SlugPen.CountSlugs() > 0; }, 60));
    }
};

constexpr float SamePlace = 0.25f; // tiles

TEST_F(TouchScreen, OneFingerPansAndTwoPinchAndPanTogether)
{
    const Vector2 left{350, 200}, right{450, 200};
    const Vector3 grabbed = GroundAt(left);
    PutDown(0, left);
    Move(0, {380, 200});
    Move(0, {390, 190});
    EXPECT_LT(Distance(GroundAt({390, 190}), grabbed), SamePlace);
    const float zoom = Zoom();

    // The new finger lands at {490, 200}, while the first one still holds the map.
    PutDown(1, right + Vector2{40, 0});
    Move(0, {380, 190}); // both have begun to move
    Move(1, {505, 200});
    // Measured after both fingers have moved a little, so the way a gesture needs to be recognized
    // doesn't count against the result.
    const Vector3 first = GroundAt({380, 190}), second = GroundAt({505, 200});
    for (int i = 1; i <= 20; i++) {
        Move(0, Vector2{380, 190} + Vector2{-1, 2} * float(i));
        Move(1, Vector2{505, 200} + Vector2{3, 2} * float(i));
    }
    // The fingers go from {125, 10} apart to {205, 10}, so the zoom distance should shrink to
    // about 0.61 of what it was. The limit of 0.8 leaves room for what is lost at the start.
    EXPECT_LT(Zoom(), zoom * 0.8f);
    EXPECT_LT(Distance(GroundAt({360, 230}), first), 2 * SamePlace);
    EXPECT_LT(Distance(GroundAt({565, 240}), second), 2 * SamePlace);
}

TEST_F(TouchScreen, AFingerThatLeavesTheWindowIsGone)
{
    PutDown(0, {400, 200});
    Move(0, {800, 200});
    // This lies beyond the window's width of 844. If the finger were still counted as down, the
    // next one would make a pinch of it and change the zoom.
    Lift(0, {900, 200});
    const float zoom = Zoom();
    const Vector3 grabbed = GroundAt({300, 200});
    PutDown(1, {300, 200});
    Move(1, {270, 200});
    Move(1, {250, 200});
    EXPECT_EQ(Zoom(), zoom) << "it is no second finger";
    EXPECT_LT(Distance(GroundAt({250, 200}), grabbed), SamePlace);
}

TEST_F(TouchScreen, ADraggedCardGoesOnWhateverOtherFingersDo)
{
    TrainASlug();
    const Vector2 card = Player.PlaceOf("Slugs/slug_dotling");
    // The ground in the screen's corner shows whether the camera has moved at all, hence the exact
    // comparison below.
    const Vector3 corner = GroundAt({0, 0});
    PutDown(0, card + Vector2{-29, 0}); // a thumb that has missed it by a little
    Move(0, card + Vector2{0, 60});
    Move(0, {400, 150});
    EXPECT_EQ(GroundAt({0, 0}), corner) << "the card was dragged, not the map";

    PutDown(1, card + Vector2{5, 5}); // on the same card
    Move(1, card + Vector2{5, 70});
    Lift(1, card + Vector2{5, 70});
    EXPECT_EQ(Me().SlugPen.CountSlugs(), 1) << "the first finger still holds them";
    // The same finger, put down beside the cards, pans the map although the first one is still
    // dragging.
    PutDown(1, {600, 100});
    Move(1, {600, 140});
    Move(1, {600, 150});
    Lift(1, {600, 150});
    EXPECT_NE(GroundAt({0, 0}), corner);

    // The pan has moved the camera, so the nexus has to be looked up on the screen now and not
    // before.
    Move(0, SeenAt(World().Querier->Bases.TryGetNexus(2)->Position));
    Lift(0, SeenAt(World().Querier->Bases.TryGetNexus(2)->Position));
    Player.Wait(0.3);
    EXPECT_EQ(Me().SlugPen.CountSlugs(), 0);
}

TEST_F(TouchScreen, LosingTheFocusGivesNoOrderAndLeavesNothingStuck)
{
    TrainASlug();
    const Vector2 card = Player.PlaceOf("Slugs/slug_dotling");
    const auto dragToTheField = [&] {
        PutDown(0, card);
        Move(0, card + Vector2{0, 60});
        Move(0, {400, 200});
    };
    dragToTheField();
    EXPECT_TRUE(Player.Find("DragSign/Sign").IsActive());
    PutDown(1, SeenAt(SlotCalled("slot_home_3").Position)); // would be a tap
    LoseFocus();
    Player.Wait(0.3);
    EXPECT_EQ(Me().SlugPen.CountSlugs(), 1);
    EXPECT_FALSE(IsMenuOpen());
    EXPECT_FALSE(Player.Find("DragSign/Sign").IsActive());
    // The system may still report the fingers as lifted after the focus has gone. These late
    // events must not give the order that was dropped.
    Lift(0, {400, 200});
    Lift(1, {400, 200});

    // The same drag once more, now with a proper end: it sends the slug, which shows that neither
    // finger nor card was left in a held state.
    dragToTheField();
    Lift(0, {400, 200});
    Player.Wait(0.3);
    EXPECT_EQ(Me().SlugPen.CountSlugs(), 0);
}

TEST_F(TouchScreen, ATapMayWobbleAndMissALittle)
{
    const Vector2 slot = SeenAt(SlotCalled("slot_home_3").Position);
    struct Case {
        const char* What;
        float PixelsPerPoint;
        Vector2 Down, Up;
        bool Opens;
    };
    // Offsets are in pixels, but the limit for a drag goes by points: 16 pixels are 16 points on
    // the plain screen and a drag, yet only about 5.3 points at three pixels per point, which is
    // still a tap.
    for (const Case& c : {
             Case{"exact", 1, {}, {}, true},
             Case{"beside it", 1, {0, 28}, {0, 28}, true},
             Case{"far from it", 1, {0, 50}, {0, 50}, false},
             Case{"a drag", 1, {}, {16, 0}, false},
             Case{"the same way on a dense screen", 3, {}, {16, 0}, true},
         }) {
        Engine.Screen.PixelsPerPoint = c.PixelsPerPoint;
        PutDown(0, slot + c.Down);
        Move(0, slot + c.Up);
        Lift(0, slot + c.Up);
        Player.Wait(0.3);
        EXPECT_EQ(IsMenuOpen(), c.Opens) << c.What;
        Player.Press(Vector2{760, 200}); // closes it
        Player.Wait(0.3);
        // A menu left open would spoil the next case, so the test stops here.
        ASSERT_FALSE(IsMenuOpen());
    }
}

TEST_F(TouchScreen, WheelAndTrackpadZoomTowardsThePointer)
{
    const Vector2 mouse{520, 240};
    const Vector3 under = GroundAt(mouse);
    const float before = Zoom();
    Turn(mouse, 1);
    Player.Wait(1);
    // One full notch takes a quarter off the zoom distance, and the second of waiting lets the
    // camera get there.
    EXPECT_NEAR(Zoom(), before * 0.75f, 0.5f);
    EXPECT_LT(Distance(GroundAt(mouse), under), SamePlace);

    for (int i = 0; i < 20; i++) { // a trackpad: many small steps, each at once
        const float last = Zoom();
        Turn(mouse, -0.05f);
        // A twentieth of a notch outwards adds a twentieth of that quarter: 1 + 0.05 * 0.25 =
        // 1.0125. There is no long wait here, because such a step must not be smoothed over time.
        EXPECT_NEAR(Zoom() / last, 1.0125f, 1e-3f);
    }
    EXPECT_LT(Distance(GroundAt(mouse), under), SamePlace);
}
