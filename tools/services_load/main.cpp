// How much one process of the online services carries, on this machine alone: lobbies of two players who poll, and
// matches through the relay. `services_load LOBBIES MATCHES SECONDS`, at most 2000, 500 and 120. What follows is for
// the services, such as --redis and --public.
#include "LoadClient.h"
#include "base/Files.h"
#include "base/Json.h"
#include "online/connection/RelayFrame.h"
#include "online/connection/WebSocketPipe.h"
#include "online/services/ServicePlace.h"
#include "online/services/ServiceRecords.h"

#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <span>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
namespace asio = boost::asio;
using Error = TlsSocket::Error;
constexpr double StartSeconds = 15; // over which the players arrive
constexpr double PollSeconds = 2;
constexpr double SayEverySeconds = 0.2;

template <class T>
T Read(const std::string& text)
{
    const Result<T> record = ReadJson<T>(text, 1024 * 1024);
    if (!record)
        throw std::runtime_error(record.Why());
    return *record;
}

struct Load {
    asio::io_context Context{1};
    asio::ssl::context Tls{asio::ssl::context::tls_client};
    unsigned short Port = 0;
    std::chrono::steady_clock::time_point End;
    Times Calls;
    Times Words; // there and back through the relay
    int Matches = 0;

    bool IsOver() const { return std::chrono::steady_clock::now() > End; }
    std::shared_ptr<LoadClient> NewClient() { return std::make_shared<LoadClient>(Context, Tls, Port, Calls); }
};

void SignIn(const std::shared_ptr<LoadClient>& client, int number, double delay, std::function<void()> then)
{
    client->After(delay, [client, number, then] {
        client->Connect([client, number, then] {
            char device[33];
            std::snprintf(device, sizeof device, "%016x%016x", ::getpid(), number); // others may share its Redis
            client->Ask("signin", WriteJson(SignInRequest{device}), [client, then](const std::string& answer) {
                client->Token = Read<SignInAnswer>(answer).Token;
                then();
            });
        });
    });
}

void Poll(Load& load, const std::shared_ptr<LoadClient>& client, const std::string& lobby, bool isHost, int count = 1)
{
    client->After(PollSeconds, [&load, client, lobby, isHost, count] {
        if (load.IsOver())
            return;
        const std::string body = WriteJson(LobbyReference{lobby});
        client->Ask("lobby/get", body, [&load, client, lobby, isHost, count, body](const std::string&) {
            if (!isHost || count % 7 != 0)
                return Poll(load, client, lobby, isHost, count + 1);
            client->Ask("lobby/heartbeat", body, [&load, client, lobby, count](const std::string&) {
                Poll(load, client, lobby, true, count + 1);
            });
        });
    });
}

void StartLobby(Load& load, int number, double delay)
{
    const auto host = load.NewClient(), guest = load.NewClient();
    SignIn(host, number, delay, [&load, host, guest, number] {
        const LobbyDraft draft{"Lobby", 2, false, {}, {{"IslandId", "ember", LobbyVisibility::Public, "S2"}}};
        host->Ask("lobby/create", WriteJson(draft), [&load, host, guest, number](const std::string& answer) {
            const std::string lobby = Read<Lobby>(answer).Id;
            Poll(load, host, lobby, true);
            SignIn(guest, number + 1, 0.5, [&load, guest, lobby] {
                guest->Ask("lobby/join", WriteJson(LobbyJoin{.Id = lobby}),
                           [&load, guest, lobby](const std::string&) { Poll(load, guest, lobby, false); });
            });
        });
    });
}

// The host says something five times a second, and the client says it back.
class MatchEnd final : public WebSocketPipe
{
public:
    MatchEnd(Load& load, std::shared_ptr<TlsSocket> socket, bool isHost)
        : WebSocketPipe(std::move(socket), std::chrono::seconds(10)), _load(load), _isHost(isHost), _timer(load.Context)
    {
    }
    void Join(const std::string& allocation, const std::string& token, std::function<void()> then)
    {
        Ask("127.0.0.1", "/v1/relay/" + allocation, token, [then](const std::string& refusal) {
            if (refusal.empty())
                then();
            else
                ++LoadClient::Failures;
        });
    }

private:
    void OnMessage(std::string_view frame) override
    {
        const auto event = ReadRelayFrame(frame);
        if (event->What == ConnectionEvent::Kind::Joined) {
            ++_load.Matches;
            Say();
        } else if (event->What == ConnectionEvent::Kind::Message && !_isHost) {
            Push(std::string(frame));
        } else if (event->What == ConnectionEvent::Kind::Message) {
            const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - _said;
            _load.Words.All.push_back(took.count());
        }
    }
    void OnEnd(const std::string&) override { LoadClient::Failures += !_load.IsOver(); }
    void Say()
    {
        if (_load.IsOver())
            return CloseWhenSent();
        _said = std::chrono::steady_clock::now();
        Push(PackRelayFrame({ConnectionEvent::Kind::Message, 1, std::string(200, 'x')}));
        _timer.expires_after(std::chrono::microseconds(static_cast<long>(SayEverySeconds * 1e6)));
        _timer.async_wait([this, self = shared_from_this()](Error) { Say(); });
    }

    Load& _load;
    bool _isHost;
    asio::steady_timer _timer;
    std::chrono::steady_clock::time_point _said;
};

void StartMatch(Load& load, int number, double delay)
{
    const auto host = load.NewClient(), guest = load.NewClient();
    const auto join = [&load, guest, number](const std::string& code) {
        SignIn(guest, number + 1, 0.1, [&load, guest, code] {
            guest->Ask("relay/join", WriteJson(RelayRequest{0, "", code}), [&load, guest](const std::string& answer) {
                std::make_shared<MatchEnd>(load, guest->Socket, false)
                    ->Join(Read<RelayAnswer>(answer).AllocationId, guest->Token, [] {});
            });
        });
    };
    SignIn(host, number, delay, [&load, host, join] {
        host->Ask("relay/allocate", WriteJson(RelayRequest{2}), [&load, host, join](const std::string& answer) {
            const std::string match = Read<RelayAnswer>(answer).AllocationId;
            host->Ask(
                "relay/code", WriteJson(RelayRequest{0, match}), [&load, host, join, match](const std::string& codes) {
                    std::make_shared<MatchEnd>(load, host->Socket, true)
                        ->Join(match, host->Token, [join, code = Read<RelayAnswer>(codes).JoinCode] { join(code); });
                });
        });
    });
}

// The services' program beside this one, with limits that let one address be thousands of players.
struct Services {
    std::string Folder = std::filesystem::temp_directory_path() / ("services-load-" + std::to_string(::getpid()));
    pid_t Process = 0;

    explicit Services(std::span<char*> options)
    {
        std::filesystem::create_directories(Folder);
        std::vector<std::string> words{std::filesystem::read_symlink("/proc/self/exe").parent_path() / "services"};
        for (const char* word : {"--folder", Folder.c_str(), "--address", "127.0.0.1", "--port", "0", "--sign-ins",
                                 "1000000", "--connections", "100000", "--calls", "100000", "--work", "100000"})
            words.emplace_back(word);
        words.insert(words.end(), options.begin(), options.end());
        std::vector<char*> arguments;
        for (std::string& word : words)
            arguments.push_back(word.data());
        arguments.push_back(nullptr);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_addopen(&actions, 2, (Folder + "/log").c_str(), O_WRONLY | O_CREAT, 0600);
        if (posix_spawn(&Process, words[0].c_str(), &actions, nullptr, arguments.data(), environ) != 0)
            throw std::runtime_error("The services don't start.");
        posix_spawn_file_actions_destroy(&actions);
    }
    ~Services()
    {
        ::kill(Process, SIGTERM);
        ::waitpid(Process, nullptr, 0);
        std::filesystem::remove_all(Folder);
    }
    unsigned short Port() const
    {
        for (int tries = 0; tries < 500; ++tries) {
            ::usleep(20'000);
            const auto log = Files::Read(Folder + "/log");
            if (const std::size_t place = log ? log->find("port ") : std::string::npos; place != std::string::npos)
                return static_cast<unsigned short>(std::atoi(log->c_str() + place + 5));
        }
        throw std::runtime_error("The services don't start. " + *Files::Read(Folder + "/log"));
    }
    long PeakKilobytes() const
    {
        std::ifstream status("/proc/" + std::to_string(Process) + "/status");
        for (std::string line; std::getline(status, line);)
            if (line.starts_with("VmHWM:"))
                return std::atol(line.c_str() + 6);
        return 0;
    }
    double BusySeconds() const
    {
        std::ifstream stat("/proc/" + std::to_string(Process) + "/stat");
        std::string word;
        double ticks = 0;
        for (int i = 1; i <= 15 && stat >> word; ++i)
            ticks += i >= 14 ? std::atof(word.c_str()) : 0;
        return ticks / static_cast<double>(::sysconf(_SC_CLK_TCK));
    }
};
} // namespace

int main(int count, char** words)
{
    if (count < 4) {
        std::puts("services_load LOBBIES MATCHES SECONDS [options of the services]");
        return 1;
    }
    const int lobbies = std::clamp(std::atoi(words[1]), 0, 2000);
    const int matches = std::clamp(std::atoi(words[2]), 0, 500);
    const int seconds = std::clamp(std::atoi(words[3]), 1, 120);
    rlimit files{};
    ::getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    ::setrlimit(RLIMIT_NOFILE, &files);

    const Services services(std::span(words, static_cast<std::size_t>(count)).subspan(4));
    Load load;
    load.Port = services.Port();
    load.Tls.load_verify_file(services.Folder + "/" + CertificateName);
    load.Tls.set_verify_mode(asio::ssl::verify_peer);
    load.End = std::chrono::steady_clock::now() + std::chrono::seconds(seconds + static_cast<int>(StartSeconds));
    for (int i = 0; i < lobbies; ++i)
        StartLobby(load, 2 * i, StartSeconds * i / lobbies);
    for (int i = 0; i < matches; ++i)
        StartMatch(load, 100'000 + 2 * i, StartSeconds * i / matches);
    asio::steady_timer arrived(load.Context);
    double busyBefore = 0;
    arrived.expires_after(std::chrono::seconds(static_cast<int>(StartSeconds) + 2));
    arrived.async_wait([&](Error) { // from now on nobody arrives any more
        load.Calls.All.clear();
        load.Words.All.clear();
        busyBefore = services.BusySeconds();
    });
    load.Context.run_until(load.End + std::chrono::seconds(1));
    const double measured = seconds - 2;
    std::printf("%d lobbies: %.0f calls a second, median %.2f ms, 99th percentile %.2f ms\n", lobbies,
                static_cast<double>(load.Calls.All.size()) / measured, load.Calls.Share(0.5), load.Calls.Share(0.99));
    std::printf("%d matches: %.0f messages a second there and back, median %.2f ms, 99th percentile %.2f ms\n",
                load.Matches, static_cast<double>(load.Words.All.size()) / measured, load.Words.Share(0.5),
                load.Words.Share(0.99));
    std::printf("services: at most %ld MB, busy for %.0f %% of one processor; %d failures\n",
                services.PeakKilobytes() / 1024, 100 * (services.BusySeconds() - busyBefore) / measured,
                LoadClient::Failures);
    return LoadClient::Failures == 0 ? 0 : 1;
}
