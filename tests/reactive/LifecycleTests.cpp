#include "reactive/ConfigUtility.h"

#include <gtest/gtest.h>

namespace
{
struct Thing {
};

struct ConfigUtilityTest : testing::Test {
    using Utility = ConfigUtility<std::string, Thing>;
    using Lines = std::vector<std::string>;

    ConfigUtilityTest()
    {
        Tested.ObservableConfigRequests().Subscribe([this](const Utility::Applied& applied) {
            const std::string* data = applied.ConfigRequest.TryGetConfigData();
            const std::string name = data ? *data : "none";
            Heard.push_back(name);
            applied.Lifecycle.Task.OnEnd([this, name, task = applied.Lifecycle.Task] {
                Heard.push_back(name + (task.Status() == TaskStatus::Completed ? " done" : " cancelled"));
            });
        });
    }
    Lines Take() { return std::exchange(Heard, {}); }

    Lines Heard;
    Thing Object;
    BehaviorSubject<bool> Alive{true};
    Utility Tested;
};
} // namespace

TEST_F(ConfigUtilityTest, AppliesTheLatestRequestAndEndsTheOneBefore)
{
    Tested.Configure(std::string("A"));
    Tested.Configure(std::string("B"));
    Tested.FinishLatestLifecycle();
    EXPECT_EQ(Take(), Lines());
    EXPECT_TRUE(Tested.Initialize(Alive, Object));
    EXPECT_FALSE(Tested.Initialize(Alive, Object));
    EXPECT_EQ(Take(), (Lines{"B"}));
    Tested.Configure(std::string("B"));
    EXPECT_EQ(Take(), (Lines{"B cancelled", "B"}));
    Tested.FinishLatestLifecycle();
    Tested.FinishLatestLifecycle();
    EXPECT_EQ(Take(), (Lines{"B done"}));

    std::optional<Lifecycle<Thing>> late;
    Tested.ObservableLifecycle().Subscribe([&](const Lifecycle<Thing>& lifecycle) { late = lifecycle; });
    ASSERT_TRUE(late);
    EXPECT_EQ(late->Object, &Object);
    EXPECT_EQ(late->Task.Status(), TaskStatus::Completed);

    Tested.Configure({});
    Tested.Dispose();
    Tested.Configure(std::string("C"));
    EXPECT_EQ(Take(), (Lines{"none", "none cancelled"}));
    EXPECT_FALSE(Tested.Initialize(Alive, Object));
}

TEST_F(ConfigUtilityTest, ClearsWhileTheObjectIsNotAlive)
{
    Tested.Initialize(Alive, Object);
    Tested.Configure(std::string("A"));
    Take();
    Alive.Publish(false);
    EXPECT_EQ(Take(), (Lines{"A cancelled", "none"}));
    Tested.Configure(std::string("B")); // replaces a request that had a value
    EXPECT_EQ(Take(), (Lines{"none cancelled", "none"}));
    Tested.Configure({});
    Take();
    Tested.Configure(std::string("C"));
    EXPECT_EQ(Take(), Lines());
    Alive.Publish(true);
    EXPECT_EQ(Take(), (Lines{"none cancelled", "C"}));
    Alive.Fail(std::make_exception_ptr(Cancelled()));
    EXPECT_EQ(Take(), (Lines{"C cancelled"}));
}

TEST_F(ConfigUtilityTest, IsDisposedByAnObjectThatIsGoneAlready)
{
    Alive.Complete();
    EXPECT_FALSE(Tested.Initialize(Alive, Object));
    EXPECT_TRUE(Tested.IsInitialized());
    EXPECT_EQ(Take(), Lines());
}

TEST_F(ConfigUtilityTest, ARequestSentByAnEndingLifecycleWins)
{
    Tested.Initialize(Alive, Object);
    Tested.Configure(std::string("A"));
    Tested.ObservableLifecycle().First().Subscribe([this](const Lifecycle<Thing>& lifecycle) {
        lifecycle.Task.OnEnd([this] { Tested.Configure(std::string("C")); });
    });
    Take();
    Tested.Configure(std::string("B"));
    EXPECT_EQ(Take(), (Lines{"A cancelled", "C"}));
}

TEST_F(ConfigUtilityTest, AnEndingLifecycleMayFinishTheNextOneAndWhatItBelongsTo)
{
    const auto whenTheFirstEnds = [](Utility& tested, auto action) {
        tested.Configure(std::string("A"));
        tested.ObservableLifecycle().First().Subscribe([&tested, action](const Lifecycle<Thing>& lifecycle) {
            lifecycle.Task.OnEnd([&tested, action] {
                tested.FinishLatestLifecycle();
                action();
            });
        });
    };
    Tested.Initialize(Alive, Object);
    whenTheFirstEnds(Tested, [this] { Tested.Configure(std::string("C")); });
    Take();
    Tested.Configure(std::string("B"));
    EXPECT_EQ(Take(), (Lines{"A cancelled", "C"}));

    auto shortLived = std::make_unique<Utility>();
    shortLived->Initialize(Alive, Object);
    whenTheFirstEnds(*shortLived, [&] { shortLived.reset(); });
    shortLived->Configure(std::string("B"));
    EXPECT_FALSE(shortLived);
}

TEST(ConfigRequestAndLifecycle, EndsItsLifecycleOnce)
{
    using Pair = ConfigRequestAndLifecycle<std::string, Thing>;
    EXPECT_FALSE(Pair().IsValid());
    EXPECT_FALSE(Pair().TryCancelLifecycle());
    Thing thing;
    const Pair pair(std::string("A"), thing);
    EXPECT_TRUE(pair.IsValid());
    EXPECT_TRUE(Pair(pair).TryCompleteLifecycle());
    EXPECT_FALSE(pair.TryCancelLifecycle());
    EXPECT_FALSE(pair.TryCancelLifecycleWithException({}));
    EXPECT_EQ(pair.Lifecycle.Task.Status(), TaskStatus::Completed);
}
