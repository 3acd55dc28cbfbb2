#include "engine/framework/SafeAreaController.h"
#include "engine/framework/SharedActiveToggler.h"
#include "engine/input/Screen.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

namespace
{
struct SharedScreenTest : testing::Test {
    Hooks AllHooks;
    Scene Stage{"stage", AllHooks, nullptr};
};
} // namespace

TEST_F(SharedScreenTest, AnObjectShowsWhileNobodyHidesIt)
{
    auto& toggler = Stage.AddObject("object").Add<SharedActiveToggler>();
    Stage.Wake();
    const Disposable first = toggler.CreateHandle(false);
    const Disposable second = toggler.CreateHandle(false);
    const SharedActiveToggler::Wish wish = toggler.CreateHandle(true);
    first.Dispose();
    first.Dispose();
    EXPECT_FALSE(toggler.Object().IsActive());
    second.Dispose();
    EXPECT_TRUE(toggler.Object().IsActive());
    *wish.DesireActive = false;
    toggler.UpdateActive();
    EXPECT_FALSE(toggler.Object().IsActive());
    toggler.Object().Destroy();
    wish.Dispose();
}

TEST_F(SharedScreenTest, PanelsFollowTheSafeArea)
{
    Screen screen;
    screen.SetSize({200, 100});
    Stage.Services().Bind<Screen>().Instance(screen);
    auto& controller = Stage.AddObject("controller").Add<SafeAreaController>();
    UIRect& panel = Stage.AddObject("panel").NeedRect();
    controller.SafeAreaList = {&panel};
    Stage.Wake();
    AllHooks.RunStarts();
    EXPECT_EQ(panel.AnchorMin(), Vector2(0, 0));
    EXPECT_EQ(panel.AnchorMax(), Vector2(1, 1));
    screen.SetSafeArea({20, 0, 160, 75});
    AllHooks.RunUpdates();
    EXPECT_EQ(panel.AnchorMin(), Vector2(0.1f, 0));
    EXPECT_EQ(panel.AnchorMax(), Vector2(0.9f, 0.75f));

    controller.Config.emplace(Stage, true, eSafeAreaType::IPHONE_X_WIDE);
    EXPECT_TRUE(Stage.Find("NotchOverlayCanvas/Notch"));
    screen.SetSafeArea({0, 0, 200, 50});
    AllHooks.RunUpdates();
    EXPECT_EQ(panel.AnchorMax(), Vector2(0.9f, 0.75f));
    controller.UpdateSafeArea({10, 0, 190, 100}, {200, 100});
    EXPECT_EQ(panel.AnchorMin(), Vector2(0.05f, 0));
}
