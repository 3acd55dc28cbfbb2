/*
 * Checks that the card before a battle shows the level's name, goes by itself between half a
 * second and a second, and also goes at a tap, after which the battle still begins.
 */
#include "shell/TestGame.h"

#include <gtest/gtest.h>

TEST(LevelCard, NamesTheLevelAndFadesIntoTheBattle)
{
    TestGame game("level_chapter1_stage5");
    EXPECT_EQ(game.Player.TextOf("Level Card/Ribbon"), "Chillybean 2");
    game.Player.Wait(0.5);
    EXPECT_TRUE(game.Player.Find("Level Card").IsActive());
    game.Player.Wait(0.5);
    EXPECT_FALSE(game.Player.Find("Level Card").IsActive());
}

TEST(LevelCard, IsGoneAtATapWhichDoesNotHurtTheBattle)
{
    TestGame game;
    game.Player.Press(Vector2{300, 300});
    EXPECT_FALSE(game.Player.Find("Level Card").IsActive());
    EXPECT_TRUE(game.WaitForBattle());
}
