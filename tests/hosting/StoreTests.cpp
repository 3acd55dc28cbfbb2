#include "ServicesProcess.h"
#include "hosting/state/RedisStore.h"

namespace
{
// All matches wait with whoever asks.
TEST(RedisStores, LeaveASlowServerAlone)
{
    const RedisProcess redis;
    struct Case {
        int Milliseconds;
        int Least; // fewer than the most on a busy machine
        int Most;  // within a tenth of a second of waiting
    };
    for (const Case& c : {Case{50, 1, 2}, Case{30, 2, 4}, Case{0, 50, 50}}) {
        const SlowLine line(redis.Address(), c.Milliseconds);
        RedisStore store(line.Address()); // has asked once
        int answers = 1;
        try {
            for (; answers < 50; ++answers)
                EXPECT_FALSE(store.Get("key"));
        } catch (const StoreAway&) {
            EXPECT_FALSE(store.HasAnsweredFor(0)) << "silence says nothing now";
        }
        EXPECT_TRUE(answers >= c.Least && answers <= c.Most) << answers << " at " << c.Milliseconds;
    }
}

TEST(RedisStores, GiveWhatTheyWereGiven)
{
    const RedisProcess redis;
    RedisStore store(redis.Address());
    store.Set("one", "", 10);
    store.Set("three", "a\r\nb", 10);
    EXPECT_EQ(store.GetAll({"one", "two", "three"}),
              (std::vector<std::optional<std::string>>{"", std::nullopt, "a\r\nb"}));
    EXPECT_TRUE(store.GetAll({}).empty());
    store.Enlist("list", "here");
    EXPECT_EQ(store.Listed("list", 10), std::vector<std::string>{"here"});
    EXPECT_TRUE(store.Listed("list", -10).empty());
    EXPECT_TRUE(store.Listed("list", 10).empty()) << "forgotten";
}
} // namespace
