#include "party/player/MPSyncHelper.h"

#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"

void MPSyncHelper::SetCurrentServerFrame(std::int64_t frame)
{
    if (IsHost())
        _currentServerFrame = frame;
}

void MPSyncHelper::OnNetworkSpawn()
{
    if (IsHost() && IsOwner())
        _ticks = Object().Session().OnNetworkTick.Subscribe([this] { Tick(); });
}

void MPSyncHelper::Tick()
{
    if (--_ticksElapsed > 0)
        return;
    _ticksElapsed = _ticksInHeartbeat;
    if (_currentServerFrame != 0)
        SendHeartBeatToClientsServerRPC();
}

void MPSyncHelper::SendHeartbeats()
{
    for (const MPCommunicator* communicator : _directory.ObservableMpCommunicators)
        communicator->SyncHelper().ReceiveHeartbeatClientRPC(_currentServerFrame - NetworkAdvanceTickOffset);
}
