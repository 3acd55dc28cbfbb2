#include "hud/HudGame.h"
#include "hud/developer/DebugNavGrid.h"

using NavGrid = HudGame;

TEST_F(NavGrid, LiesOverTheBattlefieldUntilItIsSwitchedOff)
{
    DebugNavGrid& grid = AddDebugNavGrid(Engine.Scenes.Find("SceneArena")->AddObject("Developer"));
    const auto countDrawn = [&] {
        DrawList& list = Engine.Graphics.BeginFrame();
        Engine.Painter.Draw(Engine.Scenes.GetHooks(), list);
        return list.Vertices().size();
    };
    const std::size_t before = countDrawn();
    grid.ToggleGrid();
    SavePicture("nav_grid");
    EXPECT_GT(countDrawn(), before + 1000);
    grid.ToggleGrid();
    EXPECT_LT(countDrawn(), before + 500) << "a frame has passed";
}
