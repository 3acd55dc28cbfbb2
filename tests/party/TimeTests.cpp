/*
 * Checks that game time follows the device's clock until a server time arrives, and runs on from
 * that afterwards.
 */
#include "party/account/GameTimeProvider.h"

TEST(GameTime, IsThatOfTheDeviceUntilAServerTellsItsOwn)
{
    using namespace std::chrono_literals;
    Clock clock(Clock::Run::Stepped);
    GameTimeProvider time(clock);
    clock.Advance(10);
    EXPECT_EQ(time.CurrentServerTimeUTC(), clock.UtcNow());
    // The server's time belongs to the moment the provider was made, ten seconds ago, so five
    // seconds later 15 have to be added.
    const auto atSetUp = clock.UtcNow() - 10s + 1h;
    time.UpdateNetworkTime(atSetUp);
    clock.Advance(5);
    EXPECT_EQ(time.CurrentServerTimeUTC(), atSetUp + 15s);
}
