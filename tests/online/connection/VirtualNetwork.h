#pragma once
#include "base/Random.h"
#include "online/connection/IConnection.h"

#include <deque>
#include <memory>
#include <vector>

// A host and his clients on a network whose time moves only when told to. Its seed decides how long each message takes
// and which ones are lost on their way. Those are sent again, and everything behind them waits, as on a real network.
class VirtualNetwork final
{
public:
    struct Weather {
        double Delay; // seconds one way
        double Jitter;
        double Loss; // share of messages
    };
    static constexpr double SilenceThatEndsLink = 10;

    explicit VirtualNetwork(std::int32_t seed = 1) : VirtualNetwork(seed, Weather{}) {}
    VirtualNetwork(std::int32_t seed, Weather weather);
    ~VirtualNetwork();

    std::unique_ptr<IConnection> Host(const std::string& playerId);
    std::unique_ptr<IConnection> Join(const std::string& playerId);
    void Advance(double seconds);

    void Break(const std::string& playerId); // his connection ends: everybody hears it after the delay
    void Pull(const std::string& playerId);  // his cable: nothing arrives any more, which is noticed after a while

    struct State;

private:
    std::shared_ptr<State> _state;
};
