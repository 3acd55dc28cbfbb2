/*
 * Builds a leaderboard of two lines on a canvas, saves a picture of it and checks texts and
 * colours. The sheet is made in the scene callback and kept by pointer for the steps after it.
 */
#include "engine/TestEngine.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "spare/look/UILeaderboardPanel.h"

#include <gtest/gtest.h>

TEST(Leaderboard, MarksThePlayerAndTheOpponent)
{
    using enum UILeaderboardEntry::EntryType;
    Engine game(TestOptions(1280, 720));
    SceneObject* sheet = nullptr;
    game.Scenes.Open("Board", [&sheet](Scene& scene) {
        SceneObject& canvas = scene.AddObject("Canvas");
        canvas.Add<ScreenCanvas>();
        sheet = &AddPanel(canvas, "Sheet", {620, 300});
    });
    UILeaderboardPanel& board = AddUILeaderboardPanel(*sheet, "wins");
    UILeaderboardEntry& first = AddUILeaderboardEntry(*board.Container);
    UILeaderboardEntry& second = AddUILeaderboardEntry(*board.Container);
    first.Configure(1, "Granny Moss", 312, Opponent);
    second.Configure(2, "Player7794", 9, LocalUser);
    // The picture is taken before the second line is configured again, so it shows both marked
    // lines.
    SavePicture(game, "leaderboard");
    EXPECT_EQ(first.Score->Get(), "312");
    EXPECT_EQ(first.Username->Style.Color, first.OpponentColor);
    // Normal sets no colour of its own, so a line that was used for the local user stays marked.
    second.Configure(3, "Boots", 4, Normal);
    EXPECT_EQ(second.Rank->Style.Color, second.LocalColor) << "a line keeps its colours";
    EXPECT_EQ(board.Refresh().Status(), TaskStatus::Completed);
}
