/*
 * Plays a host and two clients through NetworkManager on a virtual network and compares what
 * stands on their devices. The fixture starts the host; a test lets clients join and calls Pass,
 * which moves the network's time and then updates the devices, so what one device does is seen on
 * another after a Pass. Results are read from the diaries and the signs. The last two tests, on
 * tick rates and on random storms, build their own network and devices and drive the loop
 * themselves.
 */
#include "TestDevices.h"
#include "base/Log.h"

namespace
{
// A host with his player "ann", and two clients who have not come yet.
struct Session : testing::Test {
    VirtualNetwork Network;
    Device Host, Ben, Cleo;

    Session() { Host.Session.StartHost(Network.Host("ann")); }
    // The default 0.1 gives two rounds of 0.05. Without delay a message is due at once, so clients
    // can take what the host sent in the same round, while their answers wait for his next turn.
    void Pass(double seconds = 0.1)
    {
        for (double passed = 0; passed < seconds; passed += 0.05) {
            Network.Advance(0.05);
            for (Device* device : {&Host, &Ben, &Cleo})
                device->Session.Update(0.05);
        }
    }
    void Join(Device& device, const std::string& player)
    {
        device.Session.StartClient(Network.Join(player));
        Pass();
    }
};

TEST_F(Session, GivesEachPlayerAnObjectOnEveryDevice)
{
    Pass();
    Join(Ben, "ben");
    Join(Cleo, "cleo");
    EXPECT_EQ(Host.Diary, (Lines{"connected 0", "+0*", "connected 1", "+1", "connected 2", "+2"}));
    EXPECT_EQ(Ben.Diary, (Lines{"connected 1", "+0", "+1*", "+2"}));
    EXPECT_EQ(Cleo.Diary, (Lines{"connected 2", "+0", "+1", "+2*"})) << "the host's first, the own one last";
    EXPECT_TRUE(Ben.SignOf(0)->IsOwnedByServer());
}

TEST_F(Session, ShowsWhoComesLateThePresentState)
{
    Pass();
    Host.SignOf(0)->Seed.Set(42);
    // Up to 38 characters an order, "0:" included, or about 113,000 bytes that the newcomer must
    // get whole and in order.
    for (int i = 0; i < 3000; ++i)
        Host.SignOf(0)->RecordOrderServerRpc("an order with some words in it, " + std::to_string(i));
    // Not through Join, because the handler below must be subscribed before the Pass in which the
    // connection is made.
    Ben.Session.StartClient(Network.Join("ben"));
    Ben.Session.OnClientConnected.Subscribe([&] { EXPECT_TRUE(Ben.Signs.empty()); });
    Pass(1);
    EXPECT_EQ(Ben.SignOf(0)->Seed.Value(), 42);
    EXPECT_EQ(Ben.SignOf(0)->Orders.Items(), Host.SignOf(0)->Orders.Items());
    EXPECT_EQ(Ben.SignOf(0)->Orders.Count(), 3000u);
}

TEST_F(Session, LetsOnlyThoseWriteAndCallWhoMay)
{
    Join(Ben, "ben");
    PlayerSign& hostsAtBen = *Ben.SignOf(0);
    PlayerSign& bens = *Ben.SignOf(1);
    const auto start = Log::Position();
    // Five refusals, one log line for each: a name that belongs to the host, a seed that a client
    // may not write, a name that belongs to Ben, an owner's call by somebody else, and a call to
    // the clients from a client.
    EXPECT_FALSE(hostsAtBen.Name.Set(*FixedText<32>::From("mine now")));
    EXPECT_FALSE(bens.Seed.Set(3));
    EXPECT_FALSE(Host.SignOf(1)->Name.Set(*FixedText<32>::From("not the host's")));
    hostsAtBen.SetSeedServerRpc(3);
    bens.ShoutClientRpc(std::string("everybody"));
    EXPECT_EQ(Log::Since(start).size(), 5u) << "each is told";

    EXPECT_TRUE(bens.Name.Set(*FixedText<32>::From("Ben")));
    bens.SetSeedServerRpc(5);
    hostsAtBen.RecordOrderServerRpc("build");
    EXPECT_EQ(bens.Seed.Value(), 0) << "the host has not heard it yet";
    Pass();
    EXPECT_EQ(Host.SignOf(1)->Name.Value().Text(), "Ben");
    EXPECT_EQ(bens.Seed.Value(), 5);
    EXPECT_EQ(Host.SignOf(0)->Seed.Value(), 0);
    EXPECT_EQ(hostsAtBen.Orders.Items(), Lines{"1:build"}) << "the host knows who sent it";
}

TEST_F(Session, RunsTheHostsOwnCallsAtOnce)
{
    Join(Ben, "ben");
    PlayerSign& hosts = *Host.SignOf(0);
    // There is no Pass before the checks: at the host both kinds of call run inside the call
    // itself.
    hosts.SetSeedServerRpc(7);
    EXPECT_EQ(hosts.Seed.Value(), 7);
    hosts.ShoutClientRpc({});
    EXPECT_EQ(hosts.Heard, Lines{"(nothing)"});
    Pass();
    EXPECT_EQ(Ben.SignOf(0)->Heard, Lines{"(nothing)"});
}

TEST_F(Session, TellsChangesOnceOnEveryDeviceInTheirOrder)
{
    Join(Ben, "ben");
    Lines heard;
    for (Device* device : {&Host, &Ben}) {
        const std::string who = device == &Host ? "host " : "ben ";
        // The name is captured by value, as it ends with each turn of the loop while the handler
        // stays.
        device->SignOf(0)->Seed.OnValueChanged.Subscribe([&heard, who](int old, int now) {
            heard.push_back(who + std::to_string(old) + ">" + std::to_string(now));
        });
        device->SignOf(0)->Orders.Added().Subscribe(
            [&heard, who](const ListChange<std::string>& change) { heard.push_back(who + change.Item); });
    }
    Host.SignOf(0)->Seed.Set(1);
    // The value is 1 already, so nobody hears "1>1".
    Host.SignOf(0)->Seed.Set(1);
    Host.SignOf(0)->Orders.Add("a");
    Host.SignOf(0)->Seed.Set(2);
    Pass();
    EXPECT_EQ(heard, (Lines{"host 0>1", "host a", "host 1>2", "ben 0>1", "ben a", "ben 1>2"}));
    Host.SignOf(0)->Orders.Clear();
    Pass();
    EXPECT_EQ(Ben.SignOf(0)->Orders.Count(), 0u);
}

TEST_F(Session, GivesWhoComesBackHisNumberAndNobodyElse)
{
    Join(Ben, "ben");
    Network.Break("ben");
    Pass();
    EXPECT_FALSE(Ben.Session.IsListening());
    Join(Cleo, "cleo");
    EXPECT_EQ(Cleo.Session.LocalClientId(), 2u);
    Join(Ben, "ben");
    EXPECT_EQ(Ben.Session.LocalClientId(), 1u);
    EXPECT_EQ(Ben.Diary, (Lines{"connected 1", "+0", "+1*", "-0", "-1", "failure", "connected 1", "+0", "+2", "+1*"}));

    Host.Diary.clear();
    Device benAgain; // his old connection has not been given up yet
    Network.Pull("ben");
    // Pass does not update benAgain, so the host changes over as soon as he hears of the new link.
    // Only 0.1 seconds go by, so it is not the ten seconds of silence that end the old one.
    benAgain.Session.StartClient(Network.Join("ben"));
    Pass();
    EXPECT_EQ(Host.Diary, (Lines{"-1", "disconnected 1", "connected 1", "+1"}));

    Device annAgain;
    annAgain.Session.StartClient(Network.Join("ann"));
    Pass();
    // Pass leaves this device out, so it needs an update of its own to hear that it was turned
    // away.
    annAgain.Session.Update(0.1);
    EXPECT_FALSE(annAgain.Session.IsListening()) << "the host can't join himself";
}

TEST_F(Session, HasNobodysNumberFromTheOneBefore)
{
    Join(Ben, "ben");
    Host.Session.Shutdown();
    // The shutdown is completed in an update, so the host needs this Pass before he starts again.
    Pass();
    Host.Session.StartHost(Network.Host("ann"));
    Pass();
    Join(Cleo, "cleo");
    EXPECT_EQ(Cleo.Session.LocalClientId(), 1u);
}

TEST_F(Session, EndsForEverybodyWithTheHost)
{
    Join(Ben, "ben");
    Join(Cleo, "cleo");
    Ben.Diary.clear();
    Host.SignOf(0)->Orders.Add("last words");
    std::size_t ordersAtBen = 0;
    Ben.SignOf(0)->Orders.Added().Subscribe([&] { ++ordersAtBen; });
    // The order added just before is still on its way here. It must reach Ben ahead of the end of
    // the connection, which is queued behind it.
    Host.Session.Shutdown();
    EXPECT_TRUE(Host.Signs.empty());
    EXPECT_TRUE(Host.Session.ShutdownInProgress());
    Pass();
    EXPECT_FALSE(Host.Session.ShutdownInProgress());
    EXPECT_EQ(ordersAtBen, 1u);
    EXPECT_EQ(Ben.Diary, (Lines{"-0", "-1", "-2", "disconnected 1"}));

    Host.Session.StartHost(Network.Host("ann"));
    Pass();
    EXPECT_NE(Host.OwnSign(), nullptr);
}

TEST_F(Session, NoticesAPulledCableAfterTenSeconds)
{
    Join(Ben, "ben");
    Network.Pull("ben");
    // 9.8 seconds stay below SilenceThatEndsLink, which is 10; the next 0.5 go beyond it.
    Pass(9.8);
    EXPECT_NE(Host.SignOf(1), nullptr);
    Pass(0.5);
    EXPECT_EQ(Host.SignOf(1), nullptr);
    EXPECT_FALSE(Ben.Session.IsListening());
}

TEST(SessionTicks, ComeAtTheHostsRateOnEveryDevice)
{
    VirtualNetwork network;
    Device host(30), ben(15);
    int hostTicks = 0, benTicks = 0;
    host.Session.OnNetworkTick.Subscribe([&] { ++hostTicks; });
    ben.Session.OnNetworkTick.Subscribe([&] { ++benTicks; });
    host.Session.StartHost(network.Host("ann"));
    ben.Session.StartClient(network.Join("ben"));
    // 600 frames of 1/60 are 10 seconds, so the host's rate of 30 gives 300 ticks; Ben's own rate
    // of 15 would give 150. The network's time stands still, which does no harm, since messages
    // without delay are due at once.
    for (int frame = 0; frame < 600; ++frame) {
        host.Session.Update(1.0 / 60);
        ben.Session.Update(1.0 / 60);
    }
    EXPECT_NEAR(hostTicks, 300, 1);
    EXPECT_NEAR(benTicks, 300, 1);
    // 60 seconds would hold 1800 ticks, but only about one second's worth, 30, may be made up for.
    host.Session.Update(60);
    EXPECT_NEAR(hostTicks, 330, 2) << "a device that slept does not storm through what it missed";
}

// Whatever the network does, all devices end with the same orders in the same order, and none is lost on a connection
// that lasted.
TEST(StormySessions, KeepAllDevicesEqual)
{
    for (int seed = 1; seed <= 300; ++seed) {
        SeededRandom random(seed);
        // A braced list is evaluated from left to right, so the same seed brings the same weather
        // again.
        VirtualNetwork network(seed, {random.NextUnit() * 0.3, random.NextUnit() * 0.1, random.NextUnit() * 0.1});
        Device host;
        // Kept by pointer, because a Device's callbacks hold its address, which must not change
        // when the vector grows.
        std::vector<std::unique_ptr<Device>> clients;
        clients.push_back(std::make_unique<Device>());
        clients.push_back(std::make_unique<Device>());
        host.Session.StartHost(network.Host("host"));
        std::map<ClientId, int> saidByLast;
        int said = 0;
        for (int frame = 0; frame < 1500; ++frame) {
            // The storm ends after 30 of the 50 seconds. The 20 that remain leave time for a
            // pulled cable to be noticed after 10, for joining again and for catching up.
            const bool isOver = frame > 900;
            for (std::size_t i = 0; i < clients.size(); ++i) {
                Device& client = *clients[i];
                const std::string player = "player " + std::to_string(i);
                if (!client.Session.IsListening()) {
                    if (isOver || random.NextUnit() < 0.05)
                        client.Session.StartClient(network.Join(player));
                } else if (!isOver && random.NextUnit() < 0.004) {
                    random.NextUnit() < 0.5 ? network.Break(player) : network.Pull(player);
                } else if (client.SignOf(0) && random.NextUnit() < 0.1 && !isOver) {
                    client.SignOf(0)->RecordOrderServerRpc(std::to_string(++said));
                }
            }
            if (host.SignOf(0) && !isOver && random.NextUnit() < 0.1)
                host.SignOf(0)->RecordOrderServerRpc(std::to_string(++said));
            network.Advance(1.0 / 30);
            host.Session.Update(1.0 / 30);
            for (const auto& client : clients)
                client->Session.Update(1.0 / 30);
        }
        const Lines& orders = host.SignOf(0)->Orders.Items();
        EXPECT_GT(orders.size(), 50u);
        std::map<char, int> last; // what one player says keeps its order
        for (const std::string& order : orders) {
            // "1:57" gives 57. Cutting two characters works as long as client numbers have one
            // digit, which holds for a host and two clients who keep theirs. Numbers start at 1,
            // so a player's first order beats the 0 that the map creates.
            const int number = std::stoi(order.substr(2));
            EXPECT_GT(number, last[order[0]]);
            last[order[0]] = number;
        }
        for (const auto& client : clients) {
            // An assertion that ends the test, as the next line goes through this pointer.
            ASSERT_NE(client->SignOf(0), nullptr) << "seed " << seed;
            ASSERT_EQ(client->SignOf(0)->Orders.Items(), orders) << "seed " << seed;
        }
    }
}
} // namespace
