/*
 * Checks three multiplexers that merge several observable sources: into an object's active state,
 * into the text of a label, and into a connection that can be shared and interrupted. Sources are
 * added first and take effect with SubscribeAll or Connect.
 */
#include "engine/scene/Scene.h"
#include "reactive/Subject.h"
#include "spare/engine/ActivenessMultiplexer.h"
#include "spare/engine/TmpMultiplexer.h"
#include "spare/reactive/ConnectableObservableMultiplexer.h"

#include <gtest/gtest.h>

namespace
{
struct MultiplexerTest : testing::Test {
    // Stage takes the hooks in its constructor, so they have to be declared before it.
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
    // The second source has not spoken yet, so the object keeps its state although the first says
    // false. Once both have said false it is switched off.
    EXPECT_TRUE(switched.IsActive());
    second.Publish(false);
    EXPECT_FALSE(switched.IsActive());
    first.Publish(true);
    EXPECT_TRUE(switched.IsActive());
    // From here on the sources have no say, and the object stays as it was last set.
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
    // The silent source holds the whole text back until it completes without a value.
    EXPECT_EQ(label.Get(), "");
    silent.Complete();
    // The parts run from priority 5 down to the default. The empty middle text is left out
    // together with its separator, and so is the style tag once high is empty.
    EXPECT_EQ(label.Get(), "<style=\"loud\">high</style>, low");
    middle.Publish("middle");
    high.Publish("");
    EXPECT_EQ(label.Get(), "middle, low");
}

TEST(ConnectableObservableMultiplexer, ConnectsWhileItIsWantedAndNotDisabled)
{
    std::vector<int> heard;
    Subject<int> source;
    ConnectableObservableMultiplexer multiplexer;
    // Subscribing here does not reach the source yet; that takes a Connect.
    multiplexer.AddReplayed<int>(source).Subscribe([&](int value) { heard.push_back(value); });
    EXPECT_FALSE(source.HasSubscribers());
    const Disposable wanted = multiplexer.Connect();
    const Disposable wantedToo = multiplexer.Connect();
    source.Publish(1);
    // This cuts the source off although two connections are still wanted, so the 2 is lost. After
    // it is disposed the 3 arrives, and one remaining connection is enough for the 4.
    const Disposable disabled = multiplexer.DisableConnection();
    source.Publish(2);
    disabled.Dispose();
    source.Publish(3);
    wanted.Dispose();
    source.Publish(4);
    wantedToo.Dispose();
    EXPECT_FALSE(source.HasSubscribers());
    EXPECT_EQ(heard, (std::vector{1, 3, 4}));
}
