// A match between Ann and Ben goes on through the real services while somebody else disturbs them.
#include "ServicesProcess.h"

#include "base/Json.h"
#include "online/connection/RelayFrame.h"

#include <arpa/inet.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <thread>

namespace
{
// Says whatever it likes, and reads only when it wants to.
class RudeClient final
{
public:
    explicit RudeClient(unsigned short port)
    {
        const int least = 4096; // so that little can lie there unread
        ::setsockopt(_socket, SOL_SOCKET, SO_RCVBUF, &least, sizeof least);
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_port = htons(port);
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        SSL_set_fd(_tls.get(), _socket);
        if (::connect(_socket, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0 ||
            SSL_connect(_tls.get()) != 1)
            throw std::runtime_error("The services refuse the connection.");
    }
    ~RudeClient() { ::close(_socket); }

    void SignIn(int number)
    {
        std::string device = std::to_string(number);
        device.insert(0, 32 - device.size(), '0');
        _token = Ask<SignInAnswer>("signin", SignInRequest{device}).Token;
    }
    std::string OpenMatch() // gives its code
    {
        const std::string match = Ask<RelayAnswer>("relay/allocate", RelayRequest{2}).AllocationId;
        const std::string code = Ask<RelayAnswer>("relay/code", RelayRequest{0, match}).JoinCode;
        Enter(match);
        return code;
    }
    void Join(const std::string& code)
    {
        Enter(Ask<RelayAnswer>("relay/join", RelayRequest{0, "", code}).AllocationId);
    }
    bool SayFrame(int kind, const std::string& bytes)
    {
        std::string head{static_cast<char>(0x80 | kind)};
        if (bytes.size() < 126) {
            head += static_cast<char>(0x80 | bytes.size());
        } else {
            head += static_cast<char>(0x80 | 126);
            head += static_cast<char>(bytes.size() >> 8);
            head += static_cast<char>(bytes.size() & 255);
        }
        return Say(head + std::string(4, '\0') + bytes); // the mask changes nothing
    }

private:
    void Enter(const std::string& allocation)
    {
        Say("GET /v1/relay/" + allocation + " HTTP/1.1\r\nHost: localhost\r\nAuthorization: Bearer " + _token +
            "\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
            "Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n");
        Hear("\r\n\r\n");
    }
    bool Say(const std::string& text) { return SSL_write(_tls.get(), text.data(), static_cast<int>(text.size())) > 0; }
    std::string Hear(std::string_view end)
    {
        std::string heard;
        char byte = 0;
        while (!heard.ends_with(end) && SSL_read(_tls.get(), &byte, 1) == 1)
            heard += byte;
        return heard;
    }
    template <class Answer, class Request>
    Answer Ask(const std::string& call, const Request& request)
    {
        const std::string body = WriteJson(request);
        Say("POST /v1/" + call + " HTTP/1.1\r\nHost: localhost\r\nAuthorization: Bearer " + _token +
            "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
        Hear("\r\n\r\n");
        const auto answer = ReadJson<Answer>(Hear("}"), MostRequestBytes); // these have no braces inside
        if (!answer)
            throw std::runtime_error("The services have hung up.");
        return *answer;
    }

    static SSL_CTX* Context()
    {
        static SSL_CTX* const context = [] {
            std::signal(SIGPIPE, SIG_IGN); // it goes on talking when it is cut off
            return SSL_CTX_new(TLS_client_method());
        }();
        return context;
    }
    int _socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    std::unique_ptr<SSL, void (*)(SSL*)> _tls{SSL_new(Context()), SSL_free};
    std::string _token;
};

// A rude guest and his own host.
struct RudeMatch {
    RudeClient Host, Guest;

    RudeMatch(unsigned short port, int number) : Host(port), Guest(port)
    {
        Host.SignIn(2 * number);
        Guest.SignIn(2 * number + 1);
        Guest.Join(Host.OpenMatch());
    }
    // The services hang up on whom they can't greet within five seconds, which happens when all come at once.
    static std::unique_ptr<RudeMatch> Begin(unsigned short port, int number)
    {
        for (int tries = 1;; ++tries)
            try {
                return std::make_unique<RudeMatch>(port, number);
            } catch (const std::runtime_error&) {
                if (tries == 20)
                    throw;
            }
    }
};

constexpr int BinaryFrame = 2, PongFrame = 10;

// A guest who reads nothing, while his own host sends him nearly as much as is kept for him. Both go on answering.
// Gives the seconds until the guest was cut off, at most 60.
double BeRude(unsigned short port, int number)
{
    const auto match = RudeMatch::Begin(port, number);
    RudeClient &host = match->Host, &guest = match->Guest;
    const std::string load = PackRelayFrame({ConnectionEvent::Kind::Message, 1, std::string(60'000, 'x')});
    for (int i = 0; i < 65; ++i)
        host.SayFrame(BinaryFrame, load);
    int tenths = 0;
    while (tenths < 600 && guest.SayFrame(PongFrame, "")) {
        host.SayFrame(PongFrame, "");
        ::usleep(100'000);
        ++tenths;
    }
    return tenths / 10.0;
}

struct Disturbed : testing::Test {
    struct Player : ServedPlayer {
        std::unique_ptr<IConnection> Match;
        std::string Place; // in it
        using ServedPlayer::ServedPlayer;
    };

    // Ann asks twenty times a second, and Ben answers. The longest time that it took, in seconds.
    static double LongestWait(Player& ann, Player& ben, const std::function<bool()>& isOver)
    {
        const auto now = [&] { return ann.Clock.RealTime(); };
        double longest = 0, asked = now(), nextAsk = now();
        bool waits = false;
        while (!isOver() || waits) {
            if (!waits && now() >= nextAsk) {
                asked = now();
                nextAsk = asked + 0.05;
                waits = true;
                ann.Match->Send(1, "?");
            }
            while (const auto heard = ben.Match->Take())
                if (heard->What == ConnectionEvent::Kind::Message)
                    ben.Match->Send(0, "!");
            while (const auto heard = ann.Match->Take()) {
                waits = waits && heard->What != ConnectionEvent::Kind::Message;
                EXPECT_NE(heard->What, ConnectionEvent::Kind::Left);
                EXPECT_NE(heard->What, ConnectionEvent::Kind::Failed);
            }
            longest = std::max(longest, now() - asked);
            if (!waits)
                asked = now();
            if (longest > 20)
                break;
            ann.Frame();
            ben.Frame();
            ::usleep(1000);
        }
        return longest;
    }
    static void Meet(Player& ann, Player& ben)
    {
        const std::string match = ann.Finish(ann.Relay.Allocate(2)).Value();
        ann.Match = ann.Relay.Connect(match);
        WaitFor(*ann.Match, ConnectionEvent::Kind::Opened);
        const std::string code = ann.Finish(ann.Relay.JoinCode(match)).Value();
        ben.Place = ben.Finish(ben.Relay.Join(code)).Value();
        ben.Match = ben.Relay.Connect(ben.Place);
        WaitFor(*ann.Match, ConnectionEvent::Kind::Joined);
    }
    static void WaitFor(IConnection& connection, ConnectionEvent::Kind what)
    {
        for (int tries = 0; tries < 60'000; ++tries) {
            if (const auto event = connection.Take(); event && event->What == what)
                return;
            ::usleep(1000);
        }
        FAIL() << "never heard";
    }
};

TEST_F(Disturbed, ByAHundredGuestsWhoReadNothing)
{
    const ServicesProcess services(
        {"--sign-ins", "100000", "--connections", "1000", "--calls", "1000", "--work", "100000"});
    Player ann(services, "ann"), ben(services, "ben");
    Meet(ann, ben);
    constexpr int Count = 100;
    std::atomic<int> left = Count;
    std::vector<double> endured(Count);
    std::vector<std::thread> rude;
    for (int i = 0; i < Count; ++i)
        rude.emplace_back([&, i] {
            endured[static_cast<std::size_t>(i)] = BeRude(services.Address().Places[0].Port, i);
            --left;
        });
    const double longest = LongestWait(ann, ben, [&] { return left == 0; });
    for (std::thread& each : rude)
        each.join();
    RecordProperty("LongestWait", std::to_string(longest));
    std::printf("longest wait %.3f s; cut off after %.1f to %.1f s\n", longest, *std::ranges::min_element(endured),
                *std::ranges::max_element(endured));
    EXPECT_LT(longest, 5);
    EXPECT_LT(*std::ranges::max_element(endured), 50) << "one alone: 7, and a hundred fill the line for a while";
}

TEST_F(Disturbed, ByARedisThatHangs)
{
    const RedisProcess redis;
    const std::string port = FreePort();
    const ServicesProcess services({"--redis", redis.Address(), "--port", port, "--public", "127.0.0.1:" + port});
    Player ann(services, "ann"), ben(services, "ben"), cleo(services, "cleo");
    Meet(ann, ben);
    const Lobby lobby = ann.Finish(ann.Lobbies.Create({.Name = "Ann's"})).Value();
    ben.Finish(ben.Lobbies.JoinById(lobby.Id, {})).ThrowUnlessCompleted();

    redis.Signal(SIGSTOP);
    const Task<Lobby> poll = ben.Lobbies.Get(lobby.Id, false);
    const double hangsUntil = ann.Clock.RealTime() + 10;
    const double longest = LongestWait(ann, ben, [&] { return ann.Clock.RealTime() > hangsUntil; });
    std::printf("longest wait %.3f s\n", longest);
    EXPECT_LT(longest, 3);
    EXPECT_FALSE(poll.HasEnded()) << "nobody leaves a lobby because nobody answers";
    EXPECT_EQ(cleo.ReasonOf(cleo.Auth.SignInAnonymously()), 503);
    ben.Match = ben.Relay.Connect(ben.Place); // his connection broke, too
    WaitFor(*ben.Match, ConnectionEvent::Kind::Opened);

    redis.Signal(SIGCONT);
    EXPECT_EQ(ben.Finish(poll).Value().Players.size(), 2u);
    cleo.Finish(cleo.Auth.SignInAnonymously()).ThrowUnlessCompleted();
}
} // namespace
