#include "party/player/PlayerCommunicatorDirectory.h"

#include "base/Log.h"
#include "party/player/MPCommunicator.h"

PlayerCommunicatorDirectory::PlayerCommunicatorDirectory()
{
    ObservableMpCommunicators.CountChanges().Subscribe([this] { _host.Set(HostCommunicator()); });
}

MPCommunicator* PlayerCommunicatorDirectory::HostCommunicator() const
{
    return Find(1);
}

MPCommunicator* PlayerCommunicatorDirectory::Find(std::int32_t playerNumber) const
{
    for (MPCommunicator* communicator : ObservableMpCommunicators)
        if (communicator->PlayerNumber() == playerNumber)
            return communicator;
    return nullptr;
}

void PlayerCommunicatorDirectory::SetOwnCommunicator(MPCommunicator* communicator)
{
    if (communicator) {
        _transportFailure.Dispose();
        _transportFailure =
            communicator->Object().Session().OnTransportFailure.Subscribe([this] { OnTransportFailureCleanup(); });
    }
    OwnPlayerCommunicator.Set(communicator);
}

void PlayerCommunicatorDirectory::RemovePlayer(std::uint64_t playerNetworkId)
{
    if (MPCommunicator* player = Find(static_cast<std::int32_t>(playerNetworkId) + 1))
        ObservableMpCommunicators.Remove(player);
}

void PlayerCommunicatorDirectory::ClearDirectory()
{
    Log::Detail("PlayerCommunicatorDirectory: Clearing directory");
    SetOwnCommunicator(nullptr);
    ObservableMpCommunicators.Clear();
}

void PlayerCommunicatorDirectory::OnTransportFailureCleanup()
{
    ClearDirectory();
    _transportFailure.Dispose();
}
