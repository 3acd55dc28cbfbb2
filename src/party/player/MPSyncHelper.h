#pragma once
#include "online/objects/NetworkBehaviour.h"
#include "online/objects/RemoteCall.h"

#include <utility>

class PlayerCommunicatorDirectory;

// Tells the clients how far they may play a match: up to frames for which no order can come any more. It travels on the
// same stream as the orders, so all orders for those frames have arrived before.
class MPSyncHelper final : public NetworkBehaviour
{
public:
    static constexpr int NetworkAdvanceTickOffset = 10; // frames after which an order acts

    // No match comes near what 32 bits hold, so whoever reckons with a frame that has passed here can't overflow.
    static bool IsFrame(std::int64_t told) { return std::in_range<std::int32_t>(told); }

    explicit MPSyncHelper(PlayerCommunicatorDirectory& directory) : _directory(directory) {}

    // The host's frame less the offset, as last heard; none before the first heartbeat of a match.
    std::optional<std::int64_t> HeartbeatServerFrame() const { return _heartBeatServerFrame; }
    void ForgetHeartbeat() { _heartBeatServerFrame.reset(); } // a new match begins
    void SetCurrentServerFrame(std::int64_t frame);           // at the host; 0: no match runs, and nothing is told

    ServerRpc<> SendHeartBeatToClientsServerRPC{*this, CalledBy::Owner, [this](ClientId) { SendHeartbeats(); }};
    ClientRpc<std::int64_t> ReceiveHeartbeatClientRPC{*this, [this](std::int64_t frame) {
                                                          if (!IsOwnedByServer() && IsFrame(frame))
                                                              _heartBeatServerFrame = frame;
                                                      }};

    void OnNetworkSpawn() override;
    void OnNetworkDespawn() override { _ticks.Dispose(); }

private:
    void Tick();
    void SendHeartbeats();

    PlayerCommunicatorDirectory& _directory;
    std::int64_t _currentServerFrame = 0;
    std::optional<std::int64_t> _heartBeatServerFrame;
    int _ticksInHeartbeat = NetworkAdvanceTickOffset / 2;
    int _ticksElapsed = NetworkAdvanceTickOffset / 2;
    Disposable _ticks;
};
