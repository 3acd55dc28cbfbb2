#include "base/Log.h"
#include "hosting/state/RedisStore.h"

#include <arpa/inet.h>
#include <thread>
#include <unistd.h>

namespace
{
// Answers everything with nothing, and takes its time.
class SlowRedis final
{
public:
    explicit SlowRedis(int milliseconds) : _milliseconds(milliseconds)
    {
        socklen_t size = sizeof _place;
        _place.sin_family = AF_INET;
        _place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (::bind(_door, reinterpret_cast<sockaddr*>(&_place), size) != 0 || ::listen(_door, 1) != 0 ||
            ::getsockname(_door, reinterpret_cast<sockaddr*>(&_place), &size) != 0)
            throw std::runtime_error("There is no free port.");
        _thread = std::thread([this] { Serve(); });
    }
    ~SlowRedis()
    {
        _thread.join(); // when the store has gone
        ::close(_door);
    }
    std::string Address() const { return "127.0.0.1:" + std::to_string(ntohs(_place.sin_port)); }

private:
    void Serve() const
    {
        const int socket = ::accept(_door, nullptr, nullptr);
        char block[4096]; // each question comes in one piece
        while (::recv(socket, block, sizeof block, 0) > 0) {
            ::usleep(static_cast<useconds_t>(_milliseconds) * 1000);
            ::send(socket, "$-1\r\n", 5, MSG_NOSIGNAL);
        }
        ::close(socket);
    }

    const int _milliseconds;
    sockaddr_in _place{};
    const int _door = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    std::thread _thread;
};

// All matches wait with whoever asks.
TEST(RedisStores, LeaveASlowServerAlone)
{
    struct Case {
        int Milliseconds;
        int Asked; // within a tenth of a second of waiting
    };
    for (const Case& c : {Case{50, 2}, Case{25, 4}, Case{1, 50}}) {
        const SlowRedis redis(c.Milliseconds);
        RedisStore store(redis.Address()); // has asked once
        int asked = 1;
        try {
            for (; asked < 50; ++asked)
                EXPECT_FALSE(store.Get("key"));
        } catch (const StoreAway&) {
            EXPECT_FALSE(store.HasAnsweredFor(0)) << "silence says nothing now";
        }
        EXPECT_EQ(asked, c.Asked) << c.Milliseconds;
    }
}
} // namespace
