/*
 * Scrolls a long grid down, back and to its very end, and checks which cells exist, which are
 * active and how often the fill callback ran. The callback notes each index in filled, so cells
 * that are made again show up as extra entries.
 */
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScreenPoint.h"
#include "look/Build.h"
#include "look/lists/ItemGrid.h"

#include <gtest/gtest.h>

TEST(ItemGrid, FillsWhatComesIntoViewAndKeepsItWhileNear)
{
    Engine game(TestOptions(1280, 720));
    ScriptedPlayer player(game);
    std::vector<int> filled;
    ItemGrid* grid = nullptr;
    game.Scenes.Open("List", [&](Scene& scene) {
        grid = &AddItemGrid(AddScreenCanvas(scene, "Canvas").Object(), "List", {100, 100});
        grid->Rect().SetSizeDelta({520, 350});
        grid->Show(501, [&filled](SceneObject& cell, int index) {
            filled.push_back(index);
            AddWords(cell, "Number", std::to_string(index));
        });
    });
    player.Wait();
    EXPECT_EQ(filled.size(), 20U) << "four rows of five";

    player.Scroll("List", {0, -10}); // 600 units down
    player.Wait();
    EXPECT_FALSE(grid->CellAt(0)->IsActive());
    EXPECT_TRUE(grid->CellAt(30)->IsActive());
    const std::size_t soFar = filled.size();
    // Cell 0 was only inactive, not gone, so coming back must show it without another call of the
    // callback.
    player.Scroll("List", {0, 100});
    player.Wait();
    EXPECT_TRUE(grid->CellAt(0)->IsActive());
    EXPECT_EQ(filled.size(), soFar) << "nothing is made twice";
    EXPECT_EQ(grid->CellAt(500), nullptr);

    // At 60 units a step this is 60000 units, past the last of the 101 rows. That row holds index
    // 500 alone, whose object is named "Item 501" because names count from 1.
    player.Scroll("List", {0, -1000});
    player.Wait();
    ASSERT_TRUE(grid->CellAt(500));
    EXPECT_TRUE(PixelArea(grid->Rect()).Contains(player.PlaceOf("Content/Item 501"))) << "the end can be reached";
    EXPECT_EQ(grid->CellAt(0), nullptr) << "what is far away is gone";
}
