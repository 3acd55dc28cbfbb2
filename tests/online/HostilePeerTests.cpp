#include "TestDevices.h"
#include "online/connection/HttpText.h"
#include "online/session/LastingConnection.h"
#include "online/session/SessionMessage.h"

namespace
{
// What a session says, kept to be damaged: messages of every kind, as they really travel.
Lines RealMessages(bool fromHost)
{
    const auto text = FixedText<32>::From("Gorvald");
    MessageWriter name, order, words;
    name(*text);
    order(std::optional<std::string>("build a tower"));
    words(std::string("train"));
    if (!fromHost)
        return {MemberMessage(2, 0, 0, name.Bytes()), MemberMessage(1, 0, 3, words.Bytes()),
                MemberMessage(2, 0, 4, std::string("\1\0\0\0", 4))};
    return {SessionMessage(MessageKind::Welcome, SessionVersion, ClientId(1), 15u),
            SessionMessage(MessageKind::Spawn, 9u, std::string("Sign"), ClientId(1)),
            SessionMessage(MessageKind::Ready, 9u),
            SessionMessage(MessageKind::Despawn, 2u),
            MemberMessage(1, 0, 2, order.Bytes()),
            MemberMessage(1, 0, 0, name.Bytes())};
}

std::string Damage(std::string message, SeededRandom& random)
{
    const auto below = [&](std::size_t end) {
        return static_cast<std::size_t>(random.NextUnit() * static_cast<double>(end));
    };
    for (std::size_t hits = 1 + below(4); hits > 0; --hits) {
        if (message.empty() || random.NextUnit() < 0.2)
            message.insert(below(message.size() + 1), 1, static_cast<char>(below(256)));
        else if (random.NextUnit() < 0.3)
            message.resize(below(message.size()));
        else
            message[below(message.size())] = static_cast<char>(random.NextUnit() < 0.5 ? 0xFF : below(256));
    }
    return message;
}

TEST(HostilePeers, ChangeNothingThatIsNotTheirs)
{
    VirtualNetwork network;
    Device host, ben;
    host.Session.StartHost(network.Host("ann"));
    ben.Session.StartClient(network.Join("ben"));
    const auto pass = [&] {
        network.Advance(0.1);
        host.Session.Update(0.1);
        ben.Session.Update(0.1);
    };
    pass();
    const Lines real = RealMessages(false);
    SeededRandom random(7);
    int returned = 0;
    for (int round = 0; round < 20'000; ++round) {
        auto hostile = network.Join("mallory");
        for (int i = 0; i < 10; ++i)
            hostile->Send(0, Damage(real[static_cast<std::size_t>(i) % real.size()], random));
        pass();
        returned += host.SignOf(2) != nullptr;
        EXPECT_EQ(host.SignOf(0)->Seed.Value(), 0);
        EXPECT_TRUE(host.SignOf(0)->Name.Value().IsEmpty());
        EXPECT_TRUE(host.SignOf(1)->Name.Value().IsEmpty());
        ASSERT_TRUE(ben.Session.IsListening());
        for (const std::string& order : host.SignOf(0)->Orders.Items())
            ASSERT_EQ(order.substr(0, 2), "2:") << "nobody speaks for another";
        host.SignOf(0)->Orders.Clear();
    }
    EXPECT_GT(returned, 1000);
}

TEST(HostilePeers, AreSentAwayWhenTheySayTooMuch)
{
    VirtualNetwork network;
    Device host;
    host.Session.StartHost(network.Host("ann"));
    auto flooding = network.Join("mallory");
    for (int i = 0; i < 5000; ++i)
        flooding->Send(0, RealMessages(false)[1]);
    for (int i = 0; i < 5; ++i)
        host.Session.Update(0.01);
    EXPECT_EQ(host.SignOf(1), nullptr);
    EXPECT_LT(host.SignOf(0)->Orders.Count(), 1100u);
}

// What one of them never confirms is kept, in case that he comes back.
TEST(HostilePeers, DoNotFillTheMemoryByTheirSilence)
{
    VirtualNetwork network;
    const Clock clock(Clock::Run::Stepped);
    const auto silent = network.Host("mallory");
    LastingConnection ben([&] { return network.Join("ben"); }, false, clock);
    const auto isOver = [&](std::size_t megabytes) {
        for (std::size_t kilobytes = megabytes * 1024; kilobytes > 0; --kilobytes)
            ben.Send(0, std::string(1024, 'a'));
        bool hasLeft = false;
        while (const auto event = ben.Take())
            hasLeft |= event->What == ConnectionEvent::Kind::Left;
        return hasLeft;
    };
    EXPECT_FALSE(isOver(3));
    EXPECT_TRUE(isOver(2));
}

TEST(HostilePeers, AsHostEndOnlyTheSession)
{
    const Lines real = RealMessages(true);
    SeededRandom random(8);
    Device ben;
    std::ptrdiff_t spawned = 0;
    for (int round = 0; round < 20'000; ++round) {
        VirtualNetwork network(round);
        auto hostile = network.Host("mallory");
        ben.Session.StartClient(network.Join("ben"));
        hostile->Send(1, real[0]);
        hostile->Send(1, SessionMessage(MessageKind::Spawn, 1u, std::string("Sign"), ClientId(0)));
        hostile->Send(1, SessionMessage(MessageKind::Ready, 1u));
        for (int i = 0; i < 10; ++i) {
            const std::string& next = real[static_cast<std::size_t>(random.NextUnit() * 6)];
            hostile->Send(1, random.NextUnit() < 0.3 ? next : Damage(next, random));
        }
        ben.Session.Update(0.1);
        spawned += std::ranges::count(ben.TakeDiary(), "+0");
        ben.Session.Shutdown(true);
        ASSERT_TRUE(ben.Signs.empty());
    }
    EXPECT_GE(spawned, 20'000);
}

// Calls in pieces, which never say how much is to come.
TEST(HostilePeers, AreNotHeardWithoutEnd)
{
    for (const std::string& piece : {"64\r\n" + std::string(100, 'a') + "\r\n", std::string(100, '0'),
                                     "1;" + std::string(98, 'a'), "0\r\n" + std::string(97, 'a')}) {
        HttpReader reader(HttpReader::Kind::Calls, 1000);
        auto found = reader.Take("POST /v1/time HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n");
        for (int count = 0; count < 1000 && found == HttpReader::Found::Part; ++count)
            found = reader.Take(piece);
        EXPECT_EQ(found, HttpReader::Found::Nonsense) << piece;
    }
}
} // namespace
