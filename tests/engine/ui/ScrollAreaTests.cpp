#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScrollArea.h"

#include <gtest/gtest.h>

// A window closes below the finger, and comes back with a shorter list.
TEST(ScrollArea, LeavesNoGapThoughItWasHiddenWhileDragged)
{
    Engine engine(TestOptions());
    ScriptedPlayer player(engine);
    ScrollArea* area = nullptr;
    engine.Scenes.Open("Test", [&area](Scene& scene) {
        auto& canvas = scene.AddObject("Canvas").Add<ScreenCanvas>();
        canvas.LeastSize = {640, 360};
        area = &canvas.Object().AddChild("List").Add<ScrollArea>();
        area->Rect().Place(Anchor::Center, {}, {200, 200});
        area->Content = &area->Object().AddChild("Content").Add<Image>().Object();
        area->Content->Rect()->Place(Anchor::Upper, {}, {200, 1000});
    });
    player.Wait();
    player.PutDown(0, player.PlaceOf("List"));
    player.Move(0, player.PlaceOf("List") + Vector2{0, 90});
    EXPECT_LT(area->Position().Y, 1);
    area->Object().SetActive(false);
    player.Lift(0);
    area->Object().SetActive(true);
    area->Content->Rect()->SetHeight(200);
    player.Wait(1);
    EXPECT_EQ(area->Content->Rect()->AnchoredPosition().Y, 0);
}
