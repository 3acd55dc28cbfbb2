#pragma once
#include "base/Files.h"
#include "party/services/HostedServices.h"

#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

// The real program, on a free port of this machine, with a folder of its own.
class ServicesProcess final
{
public:
    explicit ServicesProcess(std::vector<std::string> options = {})
    {
        std::filesystem::create_directories(Folder);
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "services";
        std::vector<std::string> words{"setpriv", "--pdeathsig", "KILL",      program,  "--folder",
                                       Folder,    "--address",   "127.0.0.1", "--port", "0"}; // it ends with the test
        words.insert(words.end(), options.begin(), options.end());
        std::vector<char*> arguments;
        for (std::string& word : words)
            arguments.push_back(word.data());
        arguments.push_back(nullptr);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_addopen(&actions, 2, LogFile().c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        posix_spawn_file_actions_adddup2(&actions, 2, 1);
        if (posix_spawnp(&_process, "setpriv", &actions, nullptr, arguments.data(), environ) != 0)
            throw std::runtime_error("The services don't start.");
        posix_spawn_file_actions_destroy(&actions);
        WaitForPort();
    }
    ~ServicesProcess() { End(); }

    void Signal(int signal) const { ::kill(_process, signal); }
    std::string LogFile() const { return Folder + "/log"; }
    std::string Log() const { return *Files::Read(LogFile()); }
    ServiceAddress Address() const { return {{{"127.0.0.1", _port}}, Folder + "/" + CertificateName}; }

    const std::string Folder =
        std::filesystem::temp_directory_path() / ("services-test-" + std::to_string(::getpid()) + "-" + NextNumber());

private:
    static std::string NextNumber()
    {
        static int number = 0;
        return std::to_string(++number);
    }
    void WaitForPort()
    {
        for (int tries = 0; tries < 500 && _port == 0; ++tries) {
            ::usleep(20'000);
            const std::string log = Log();
            const std::size_t place = log.find("port ");
            if (place != std::string::npos)
                _port = static_cast<unsigned short>(std::atoi(log.c_str() + place + 5));
        }
        if (_port != 0)
            return;
        End();
        throw std::runtime_error("The services don't say where they are.");
    }
    void End() const
    {
        Signal(SIGCONT);
        Signal(SIGTERM);
        ::waitpid(_process, nullptr, 0);
        std::filesystem::remove_all(Folder);
    }

    pid_t _process = 0;
    unsigned short _port = 0;
};

// A Redis of its own, which keeps nothing on the disk.
class RedisProcess final
{
public:
    RedisProcess()
    {
        std::filesystem::create_directories(Folder);
        std::vector<std::string> words{
            "redis-server",       "--port", Port(0), "--bind", "127.0.0.1", "--save", "", "--dir", Folder, "--logfile",
            Folder + "/redis.log"};
        std::vector<char*> arguments;
        for (std::string& word : words)
            arguments.push_back(word.data());
        arguments.push_back(nullptr);
        if (posix_spawnp(&_process, "redis-server", nullptr, nullptr, arguments.data(), environ) != 0)
            throw std::runtime_error("There is no redis-server.");
        for (int tries = 0; tries < 200; ++tries) {
            const auto log = Files::Read(Folder + "/redis.log");
            if (log && log->find("Ready to accept") != std::string::npos)
                return;
            ::usleep(20'000);
        }
    }
    ~RedisProcess()
    {
        Signal(SIGCONT);
        Signal(SIGTERM);
        ::waitpid(_process, nullptr, 0);
        std::filesystem::remove_all(Folder);
    }
    void Signal(int signal) const { ::kill(_process, signal); }
    static std::string Address() { return "127.0.0.1:" + Port(0); }
    static std::string Port(int number) // this one's, and free ones for the services beside it
    {
        return std::to_string(20'000 + ::getpid() % 10'000 + number);
    }

    const std::string Folder = std::filesystem::temp_directory_path() / ("redis-test-" + std::to_string(::getpid()));

private:
    pid_t _process = 0;
};

// A device as the services know it, without a game around it.
struct ServedPlayer {
    ::Clock Clock;
    FrameWaits Frames{Clock};
    ServiceThread Thread;
    ServiceClient Client;
    HostedAuthService Auth{Client};
    HostedLobbyService Lobbies{Client, Frames};
    HostedRelayService Relay{Client};

    ServedPlayer(const ServicesProcess& services, const std::string& name)
        : ServedPlayer(services.Address(), services.Folder + "/" + name)
    {
    }
    ServedPlayer(ServiceAddress address, const std::string& deviceFile)
        : Thread(std::move(address)), Client(Thread, Clock, deviceFile)
    {
    }

    void Frame()
    {
        Clock.StartFrame();
        Frames.BeginFrame();
        Thread.Deliver();
        Frames.ResumeFrameStart();
        Frames.ResumeOthers();
    }
    // Plays frames until the task ends.
    template <class T>
    Task<T> Finish(Task<T> task, double seconds = 15)
    {
        for (const double until = Clock.RealTime() + seconds; !task.HasEnded() && Clock.RealTime() < until;) {
            Frame();
            ::usleep(500);
        }
        return task;
    }
    template <class T>
    int ReasonOf(Task<T> task) // why it was refused; -1 when it was not
    {
        Finish(task);
        try {
            task.ThrowUnlessCompleted();
            return -1;
        } catch (const ServiceFailure& failure) {
            return failure.Reason;
        }
    }
};
