#include "engine/framework/ActivenessMultiplexer.h"
#include "engine/framework/SafeAreaController.h"
#include "engine/framework/SharedActiveToggler.h"
#include "engine/framework/TmpMultiplexer.h"
#include "engine/input/Screen.h"
#include "engine/scene/Scene.h"
#include "reactive/Subject.h"

#include <gtest/gtest.h>

namespace
{
struct MultiplexerTest : testing::Test {
    Hooks AllHooks;
    Scene Stage{"stage", AllHooks, nullptr};
};
} // namespace

TEST_F(MultiplexerTest, AnObjectIsActiveWhileAnySourceSaysSo)
{
    SceneObject& switched = Stage.AddObject("switched");
    SceneObject& without = Stage.AddObject("without");
    Stage.Wake();
    BehaviorSubject<bool> first(false);
    Subject<bool> second;
    ActivenessMultiplexer multiplexer;
    multiplexer.Add(switched, first);
    multiplexer.Add(switched, second);
    multiplexer.Add(without, {});
    const Disposable all = multiplexer.SubscribeAll();
    EXPECT_FALSE(without.IsActive());
    EXPECT_TRUE(switched.IsActive());
    second.Publish(false);
    EXPECT_FALSE(switched.IsActive());
    first.Publish(true);
    EXPECT_TRUE(switched.IsActive());
    all.Dispose();
    first.Publish(false);
    EXPECT_TRUE(switched.IsActive());
}

TEST_F(MultiplexerTest, ATextJoinsItsSourcesByPriority)
{
    Text& label = Stage.AddObject("label").Add<Text>();
    Text& blank = Stage.AddObject("blank").Add<Text>();
    blank.Set("old");
    BehaviorSubject<std::string> low("low"), middle(""), high("high");
    Subject<std::string> silent;
    TmpMultiplexer multiplexer(", ");
    multiplexer.Add(low, &label);
    multiplexer.Add(high, &label, 5, "loud");
    multiplexer.Add(middle, &label, 2);
    multiplexer.Add(silent, &label);
    multiplexer.Add(low, nullptr);
    multiplexer.Add({}, &blank);
    multiplexer.SubscribeAll();
    EXPECT_EQ(blank.Get(), "");
    EXPECT_EQ(label.Get(), "");
    silent.Complete();
    EXPECT_EQ(label.Get(), "<style=\"loud\">high</style>, low");
    middle.Publish("middle");
    high.Publish("");
    EXPECT_EQ(label.Get(), "middle, low");
}

TEST_F(MultiplexerTest, AnObjectShowsWhileNobodyHidesIt)
{
    auto& toggler = Stage.AddObject("object").Add<SharedActiveToggler>();
    Stage.Wake();
    const Disposable first = toggler.CreateHandle(false);
    const Disposable second = toggler.CreateHandle(false);
    const Disposable wish = toggler.CreateHandle(true);
    first.Dispose();
    first.Dispose();
    EXPECT_FALSE(toggler.Object().IsActive());
    second.Dispose();
    EXPECT_TRUE(toggler.Object().IsActive());
    toggler.Object().Destroy();
    wish.Dispose();
}

TEST_F(MultiplexerTest, PanelsFollowTheSafeArea)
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
