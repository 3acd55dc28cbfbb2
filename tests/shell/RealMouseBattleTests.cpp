/*
 * Builds a tower and sends its slugs at the enemy's nexus with a pointer that moves on a virtual
 * display. Each mouse action is followed by letItArrive, as the event has to come in from outside
 * before the game can answer it. The results are read from the simulation and not from the screen.
 */
#include "engine/VirtualDisplay.h"
#include "shell/TestGame.h"
#include "sim/entities/UnitGroup.h"
#include "sim/players/TrainedSlugPen.h"
#include "sim/queriers/UnitAgentQuerier.h"

#include <gtest/gtest.h>

using namespace QvSim;

// As on a desktop: a window on a display, and a mouse that somebody moves.
TEST(RealMouseBattle, BuildsATowerAndDragsItsSlugsOntoTheEnemy)
{
    const VirtualDisplay display;
    if (!display.IsThere())
        GTEST_SKIP() << "needs Xvfb and xdotool";
    TestGame game;
    const auto letItArrive = [&game] {
        for (int i = 0; i < 5; ++i) {
            usleep(10000);
            game.Player.Wait();
        }
    };
    const auto moveTo = [&](Vector2 place) {
        display.MoveMouse(game.Engine, place);
        letItArrive();
    };
    const auto press = [&](Vector2 place) {
        // The pointer arrives before the button goes down, so the game already knows the place
        // when the press comes.
        moveTo(place);
        display.PressButton();
        letItArrive();
        display.ReleaseButton();
        letItArrive();
        game.Player.Wait(0.3);
    };
    ASSERT_TRUE(game.WaitForBattle());
    game.Player.Wait(1.5);

    const TowerSlot& slot = game.SlotCalled("slot_home_1");
    press(game.SeenAt(slot.Position));
    // These options come up through the press on the slot, and the pause at the end of press gives
    // them time to appear.
    press(game.Player.PlaceOf("Options/slug_dotling"));
    ASSERT_TRUE(slot.HasTower());

    SimPlayer& player = game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player;
    ASSERT_TRUE(game.PlayUntil([&] { return player.SlugPen.CountSlugs() > 0; }, 60));
    const Nexus& enemy = *game.World().Querier->Bases.TryGetNexus(2);
    const Vector2 button = game.Player.PlaceOf("Slugs/slug_dotling");
    moveTo(button);
    display.PressButton();
    // The button stays down over three stops, so the game sees a drag and not a single jump: from
    // X 100 to 500 they are 220, 380 and 500.
    for (const float share : {0.3f, 0.7f, 1.0f})
        moveTo(Lerp(button, game.SeenAt(enemy.Position), share));
    // Taken before the release, while the drag is still going on.
    game.SavePicture("mouse_drag");
    display.ReleaseButton();
    letItArrive();
    game.Player.Wait(0.3);

    // An empty pen alone would not show that the slugs have come out, so a group of this player's
    // with units in it is looked for too.
    EXPECT_EQ(player.SlugPen.CountSlugs(), 0);
    bool areOnTheirWay = false;
    for (const UnitGroup& group : game.World().Querier->Units.GetGroups())
        areOnTheirWay |= group.Owner().TryGetPlayerOwner() == &player && group.Count() > 0;
    EXPECT_TRUE(areOnTheirWay);
}
