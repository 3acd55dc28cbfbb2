/*
 * Presses a gallery button with the pointer of a virtual X display instead of scripted input, and
 * is skipped where that display can't be had.
 */
#include "engine/TestEngine.h"
#include "engine/VirtualDisplay.h"
#include "engine/loop/ScriptedPlayer.h"
#include "look/gallery/Pages.h"
#include <gtest/gtest.h>

TEST(RealMouse, PressesAButton)
{
    const VirtualDisplay display;
    if (!display.IsThere())
        GTEST_SKIP() << "needs Xvfb and xdotool";
    Engine game(TestOptions());
    ScriptedPlayer player(game);
    const auto page = std::ranges::find(GalleryPages(), std::string_view("buttons"), &GalleryPage::Name);
    game.Scenes.Open(page->Name, page->Build);
    player.Wait();

    display.MoveMouse(game, player.PlaceOf("Press me"));
    display.PressButton();
    display.ReleaseButton();
    // The click arrives from outside the process at no fixed moment, so the game is run on for up
    // to 100 × 10 ms until it counts.
    for (int i = 0; i < 100 && player.TextOf("Count") != "Pressed 1 time"; i++) {
        usleep(10000);
        player.Wait();
    }
    EXPECT_EQ(player.TextOf("Count"), "Pressed 1 time");
}
