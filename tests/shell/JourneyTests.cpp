/*
 * Sends Journey through its script with three kinds of hand: the scripted player's own press, a
 * mouse on a virtual display, and finger events pushed into SDL's queue. The window sizes differ
 * too, so the same paths must be reachable in wide, narrow and very low layouts.
 */
#include "engine/VirtualDisplay.h"
#include "shell/Journey.h"

TEST(Journey, LeadsFromTheFirstStartIntoTheSecondBattle)
{
    Journey(1280, 720, "journey_wide").Go();
    Journey(1024, 768, "journey_tablet").Go();
}

TEST(Journey, IsMadeWithARealMouse)
{
    const VirtualDisplay display;
    if (!display.IsThere())
        GTEST_SKIP() << "needs Xvfb and xdotool";
    for (const auto& [width, height] : {std::pair(1600, 720), std::pair(1334, 750)}) {
        Journey journey(width, height, "journey_mouse_" + std::to_string(width));
        const auto letItArrive = [&journey] {
            // Mouse events come from outside the process, so they get some real time as well as
            // frames in which to be handled.
            for (int i = 0; i < 5; ++i) {
                usleep(10000);
                journey.Player.Wait();
            }
        };
        journey.Hand = [&](Vector2 place) {
            display.MoveMouse(journey.Game, place);
            letItArrive();
            display.PressButton();
            letItArrive();
            display.ReleaseButton();
            letItArrive();
        };
        journey.Go();
    }
}

TEST(Journey, IsMadeWithAFingerOnAPhone)
{
    Journey journey(844, 390, "journey_phone");
    const auto tell = [&journey](Uint32 type, Vector2 place) {
        const Vector2 screen = journey.Game.Screen.Size();
        SDL_Event event{.tfinger = {.type = type}};
        event.tfinger.fingerId = 1;
        event.tfinger.x = place.X / screen.X;
        // SDL counts a finger's place from 0 to 1 from the top, places here from the bottom: on a
        // screen 390 high, a Y of 390 becomes 0 and a Y of 39 becomes 0.9.
        event.tfinger.y = 1 - place.Y / screen.Y;
        SDL_PushEvent(&event);
        journey.Player.Wait();
    };
    journey.Hand = [&tell](Vector2 place) {
        tell(SDL_FINGERDOWN, place);
        tell(SDL_FINGERUP, place);
    };
    journey.Go();
}
