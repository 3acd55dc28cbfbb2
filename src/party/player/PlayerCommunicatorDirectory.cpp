#include "party/player/PlayerCommunicatorDirectory.h"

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
