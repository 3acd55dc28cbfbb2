/*
 * Measures what a player notices of a slow and lossy network, and holds the figures to limits.
 * PlayMatch runs two players in steps of a sixtieth of a second, while their battles go by the
 * network's own tick, and Watch notes at each step how long orders take to act and how long the
 * battle stands still. The figures add up over several seeds before they are compared. The last
 * test drives HostsPace alone and looks at how many frames it holds back after a delay.
 */
#include "online/connection/VirtualNetwork.h"
#include "party/BattlingPlayer.h"
#include "party/match/HostsPace.h"

#include <cstdlib>

namespace
{
constexpr double PictureSeconds = 1.0 / 60;

// What somebody notices of the network who gives an order every two seconds.
struct Noticed {
    double Seconds = 0; // of matches
    double Waited = 0;  // from the orders to their effects
    int Orders = 0;
    int Standstills = 0; // of more than a fifth of a second
    double StoodStill = 0, Longest = 0;

    // Without a single order this is 0 divided by 0, which is not a number. It is not less than
    // any limit, so the checks below fail instead of passing unnoticed.
    double Delay() const { return Waited / Orders; }
    // For example, 3 standstills in 360 seconds make 0.5 a minute.
    double AMinute(double count) const { return count / Seconds * 60; }
};

struct WatchingPlayer : Player {
    Noticed Seen;

    explicit WatchingPlayer(const std::string& name) : Player(name)
    {
        // The battle advances here and not in the loop of PlayMatch, so several pictures can show
        // the same frame.
        Network.OnNetworkTick.Subscribe([this] { Tick(); });
    }
    void Watch(double now)
    {
        Seen.Seconds += PictureSeconds;
        // The exchange returns the frame of the last picture and stores the present one, so the
        // block runs once for each change. A standstill is therefore counted when it ends.
        if (std::exchange(_frame, Fight->Frame) != Fight->Frame) {
            const double passed = now - std::exchange(_frameCame, now);
            // For the first frame seen _frameCame is still 0, so passed equals now and the time
            // before the watching began is not taken for a standstill.
            if (passed > 0.2 && passed < now) {
                ++Seen.Standstills;
                Seen.StoodStill += passed;
                Seen.Longest = std::max(Seen.Longest, passed);
            }
        }
        const auto actsAt = Online->FrameOfOrder(Online->OrdersGiven());
        // The wait ends at the first picture that shows the order's frame or a later one, so it
        // includes the time until that picture.
        if (_waits && actsAt && Fight->Frame >= *actsAt) {
            _waits = false;
            Seen.Waited += now - _orderedAt;
            ++Seen.Orders;
        }
        // At most one order is under way at a time. The next follows two seconds after the last
        // was given, or later if that one has not acted yet.
        if (!_waits && now > _orderedAt + 2) {
            _waits = true;
            _orderedAt = now;
            Online->Order(SimCommand_SpawnUnitGroup());
        }
    }

private:
    std::int64_t _frame = 0;
    double _frameCame = 0, _orderedAt = 0;
    bool _waits = false;
};

// Two minutes of a match, once the friend is in it, or in it again. One way a message takes this long.
void PlayMatch(int seed, double seconds, double loss, bool returns, Noticed& seenByHost, Noticed& seenByFriend)
{
    SeededRandom random(seed);
    VirtualNetwork network(seed, {seconds, seconds / 10, loss});
    WatchingPlayer host("ann"), friendly("ben");
    // The players take over the figures of the earlier matches and hand them back at the end, so
    // each seed adds to the same sums.
    std::swap(host.Seen, seenByHost);
    std::swap(friendly.Seen, seenByFriend);
    host.Network.StartHost(network.Host("ann"));
    const double comesAt = 1 + random.NextUnit() * 20;
    // The loop ends before 171 seconds, so 1000 stands for never. It is set again once he has
    // left, so that he leaves only once.
    double leavesAt = returns ? comesAt + 20 : 1000;
    for (double now = 0; now < comesAt + 150; now += PictureSeconds) {
        network.Advance(PictureSeconds);
        if (now > leavesAt) {
            leavesAt = 1000;
            friendly.Leave();
            friendly.Network.Shutdown(true);
        }
        if (now > comesAt && !friendly.Network.IsListening())
            friendly.Network.StartClient(network.Join("ben"));
        for (WatchingPlayer* player : {&host, &friendly}) {
            player->Network.Update(PictureSeconds);
            // The friend waits until the host is in his battle and can be reached; the host needs
            // only his own communicator.
            const bool isHostThere = player == &host || (host.Online && player->Directory.HostCommunicator());
            if (!player->Online && isHostThere && player->Directory.OwnPlayerCommunicator.Value())
                player->Enter(3);
            // Watching starts 30 seconds after the first join, ten after he left if he returns.
            // Both must be in a battle by then, as Watch uses Fight and Online without asking.
            if (now > comesAt + 30 && !player->Fight->IsOver())
                player->Watch(now);
        }
    }
    std::swap(host.Seen, seenByHost);
    std::swap(friendly.Seen, seenByFriend);
}

// MATCHES=10 measures more exactly, and tells the figures.
TEST(Orders, ActAsSoonForAFriendAsForTheHost)
{
    struct Case {
        int Milliseconds, Loss;    // one way; of a hundred messages
        double Delay, Standstills; // the most, in seconds and a minute
    };
    const char* wanted = std::getenv("MATCHES");
    for (const bool returns : {false, true})
        for (const Case& c : {Case{50, 0, 0.68, 0}, Case{50, 1, 0.75, 1}, Case{50, 3, 0.95, 1}, Case{100, 0, 0.68, 0},
                              Case{100, 1, 0.95, 1}, Case{100, 3, 1.3, 1}, Case{200, 0, 0.9, 0}, Case{200, 1, 1.4, 1},
                              Case{200, 3, 1.6, 2}}) {
            Noticed host, friendly;
            for (int seed = 1; seed <= (wanted ? std::atoi(wanted) : 3); ++seed)
                PlayMatch(seed, c.Milliseconds / 1000.0, c.Loss / 100.0, returns, host, friendly);
            const std::string what =
                Format("{0} ms, {1} % lost{2}", c.Milliseconds, c.Loss, returns ? ", returned" : "");
            if (wanted)
                std::printf("%s: %.2f s for the host, %.2f s for his friend, who stands still %.1f times a minute, "
                            "for %.1f s of it and %.1f s at most\n",
                            what.c_str(), host.Delay(), friendly.Delay(), friendly.AMinute(friendly.Standstills),
                            friendly.AMinute(friendly.StoodStill), friendly.Longest);
            EXPECT_LT(host.Delay(), 0.68) << what;
            EXPECT_EQ(host.Standstills, 0) << what;
            EXPECT_LT(friendly.Delay(), c.Delay) << what;
            // Three seeds of 120 watched seconds make six minutes, so a limit of 1 allows six
            // standstills in all, and a limit of 0 allows none.
            EXPECT_LE(friendly.AMinute(friendly.Standstills), c.Standstills) << what;
        }
}

// The host is heard every five ticks, and once ten ticks late.
TEST(HostsPace, IsTakenUpAgainAWhileAfterADelay)
{
    HostsPace pace;
    std::int64_t lastFrame = 0;
    // Plays the given number of ticks, with news of five more frames on the first tick and on
    // every fifth after it, and returns what the pace still holds back at the last one.
    const auto framesLeft = [&](int ticks) { // that are better not played yet
        std::int64_t left = 0;
        for (const int until = ticks; ticks > 0; --ticks) {
            if ((until - ticks) % 5 == 0)
                lastFrame += 5;
            left = lastFrame - pace.Tick(lastFrame);
        }
        return left;
    };
    EXPECT_EQ(framesLeft(200), 0);
    // Ten ticks without news, then the ten missing frames at once: nothing is lost, it only came
    // late.
    for (int tick = 0; tick < 10; ++tick)
        pace.Tick(lastFrame);
    lastFrame += 10;
    // After 50 seconds the pace still keeps ten frames in reserve against another such delay. Two
    // minutes later it has given them up.
    EXPECT_EQ(framesLeft(15 * 50), 10);
    EXPECT_EQ(framesLeft(15 * 120), 0);
    for (int stall = 0; stall < 5; ++stall) { // of this device, which loses some ticks each time
        // The host goes on by 20 frames while this device makes no tick. Without catching up, five
        // such stalls would leave it 100 frames behind; at most 15 are allowed after each.
        lastFrame += 20;
        EXPECT_LE(framesLeft(30), 15);
    }
}
} // namespace
