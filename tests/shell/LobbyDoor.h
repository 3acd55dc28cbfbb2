/*
 * Relays TCP connections on the loopback address to the services' port, and can cut them off while
 * a test runs. The constructor opens a port of its own and starts a thread; Run then polls the
 * entry and both sockets of each visitor and passes on what arrives. The list of visitors belongs
 * to that thread alone, and the other side talks to it through atomics, so Shut takes effect in
 * the thread's next round and not at once.
 */
#pragma once
#include <algorithm>
#include <arpa/inet.h>
#include <atomic>
#include <functional>
#include <netinet/tcp.h>
#include <poll.h>
#include <stdexcept>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

// Stands between games and their services. While it is shut, nobody reaches them; only the connections of a match stay,
// which are the two that say most.
class LobbyDoor final
{
public:
    explicit LobbyDoor(unsigned short servicesPort) : _servicesPort(servicesPort)
    {
        // Port 0 lets the system choose a free one, and getsockname tells which it was.
        sockaddr_in address = Local(0);
        socklen_t size = sizeof(address);
        if (::bind(_entry, reinterpret_cast<sockaddr*>(&address), size) != 0 || ::listen(_entry, 64) != 0)
            throw std::runtime_error("There is no port for the door.");
        ::getsockname(_entry, reinterpret_cast<sockaddr*>(&address), &size);
        _port = ntohs(address.sin_port);
        _thread = std::thread([this] { Run(); });
    }
    ~LobbyDoor()
    {
        _hasEnded = true;
        // The thread still polls _entry until it is joined, so the socket is closed afterwards.
        // The wait is short, as a poll lasts 20 ms at most.
        _thread.join();
        ::close(_entry);
    }
    LobbyDoor(const LobbyDoor&) = delete;

    unsigned short Port() const { return _port; }
    void Shut(bool isShut) { _isShut = isShut; }
    int TurnedAway() const { return _turnedAway; }

private:
    struct Visitor {
        int Game;
        int Services;
        double Said = 0; // lately
    };
    static sockaddr_in Local(unsigned short port)
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        return address;
    }

    void Run()
    {
        bool wasShut = false;
        while (!_hasEnded) {
            // Needed just once per shutting, since LetIn adds nobody while the door is shut.
            if (_isShut && !wasShut)
                SendAwayAllBut(2);
            wasShut = _isShut;
            // The entry is at 0 and visitor i at 2i + 1 and 2i + 2, so visitor 1 has places 3 and
            // 4.
            std::vector<pollfd> heard{{_entry, POLLIN, 0}};
            for (const Visitor& visitor : _visitors) {
                heard.push_back({visitor.Game, POLLIN, 0});
                heard.push_back({visitor.Services, POLLIN, 0});
            }
            ::poll(heard.data(), heard.size(), 20);
            // Goes backwards because SendAway erases: only visitors already handled move up, and
            // the places in heard still fit the rest. LetIn comes after the loop, as a newcomer
            // has no place in heard.
            for (std::size_t i = _visitors.size(); i-- > 0;) {
                Visitor& visitor = _visitors[i];
                // Old messages fade by the round: one message in each round brings Said towards
                // 100, and silence brings it back towards 0.
                visitor.Said *= 0.99;
                const bool stays = (heard[2 * i + 1].revents == 0 || Pass(visitor.Game, visitor.Services, visitor)) &&
                                   (heard[2 * i + 2].revents == 0 || Pass(visitor.Services, visitor.Game, visitor));
                if (!stays)
                    SendAway(i);
            }
            if (heard[0].revents != 0)
                LetIn();
        }
        SendAwayAllBut(0);
    }
    void LetIn()
    {
        const int game = ::accept4(_entry, nullptr, nullptr, SOCK_CLOEXEC);
        // The connection is accepted even now, so that the game sees it close instead of waiting
        // in the queue.
        if (_isShut) {
            ++_turnedAway;
            ::close(game);
            return;
        }
        const int services = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        const sockaddr_in address = Local(_servicesPort);
        ::connect(services, reinterpret_cast<const sockaddr*>(&address), sizeof(address));
        // Small messages go out at once instead of being held back to be joined with later ones.
        const int atOnce = 1;
        for (const int each : {game, services})
            ::setsockopt(each, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof(atOnce));
        _visitors.push_back({game, services});
    }
    static bool Pass(int from, int to, Visitor& visitor) // false: one of them has left
    {
        char words[16 * 1024];
        const ssize_t size = ::recv(from, words, sizeof(words), 0);
        visitor.Said += 1;
        // A size of 0 means that the sender has closed. Without MSG_NOSIGNAL, sending to somebody
        // who has left would raise a signal that ends the process.
        return size > 0 && ::send(to, words, static_cast<std::size_t>(size), MSG_NOSIGNAL) == size;
    }
    void SendAway(std::size_t index)
    {
        ::close(_visitors[index].Game);
        ::close(_visitors[index].Services);
        _visitors.erase(_visitors.begin() + static_cast<std::ptrdiff_t>(index));
    }
    void SendAwayAllBut(std::size_t count)
    {
        // The loudest come first and the end is cut off: of 3, 40, 12 and 25 with a count of 2,
        // the visitors with 40 and 25 stay.
        std::ranges::sort(_visitors, std::greater(), &Visitor::Said);
        while (_visitors.size() > count)
            SendAway(_visitors.size() - 1);
    }

    const unsigned short _servicesPort;
    unsigned short _port = 0;
    const int _entry = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    std::vector<Visitor> _visitors;
    std::atomic<bool> _isShut = false;
    std::atomic<bool> _hasEnded = false;
    std::atomic<int> _turnedAway = 0;
    std::thread _thread;
};
