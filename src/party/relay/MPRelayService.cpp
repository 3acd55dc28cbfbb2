#include "party/relay/MPRelayService.h"

#include "base/Log.h"
#include "online/session/LastingConnection.h"
#include "online/session/NetworkManager.h"
#include "party/services/IRelayService.h"
#include "reactive/FrameWaits.h"

namespace
{
constexpr int MostClients = 2;
constexpr double MostSecondsToShutDown = 10;
constexpr const char* HiddenCode = "****************"; // who has a code can join the match
} // namespace

Task<RelayInfo> MPRelayService::CreateRelay()
{
    return OrNothing(Host());
}

Task<RelayInfo> MPRelayService::JoinRelay(std::string joinCode)
{
    return OrNothing(Join(std::move(joinCode)));
}

Task<RelayInfo> MPRelayService::OrNothing(Task<RelayInfo> road)
{
    if (co_await Outcome(road) == TaskStatus::Completed)
        co_return road.Value();
    Log::Exception(road.Error());
    co_return RelayInfo();
}

Task<> MPRelayService::WaitForShutdown()
{
    const double until = _clock.Time() + MostSecondsToShutDown;
    co_await _frames.Until([this, until] { return !_network.ShutdownInProgress() || _clock.Time() >= until; });
    if (_network.ShutdownInProgress())
        throw std::runtime_error("The last session does not end.");
}

std::unique_ptr<IConnection> MPRelayService::Connect(const std::string& allocationId, bool isHost) const
{
    const auto open = [&relay = _relay, allocationId] { return relay.Connect(allocationId); };
    return std::make_unique<LastingConnection>(open, isHost, _clock);
}

Task<RelayInfo> MPRelayService::Host()
{
    co_await WaitForShutdown();
    const std::string allocationId = co_await _relay.Allocate(MostClients);
    const std::string joinCode = co_await _relay.JoinCode(allocationId);
    Log::Information(std::string("joinCode: ") + HiddenCode);
    _network.StartHost(Connect(allocationId, true));
    co_return RelayInfo{allocationId, joinCode};
}

Task<RelayInfo> MPRelayService::Join(std::string joinCode)
{
    co_await WaitForShutdown();
    Log::Information(std::string("Joining relay: ") + HiddenCode);
    const std::string allocationId = co_await _relay.Join(joinCode);
    _network.StartClient(Connect(allocationId, false));
    co_return RelayInfo{allocationId, joinCode};
}
