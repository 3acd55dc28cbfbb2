#pragma once
#include "reactive/ReactiveList.h"
#include "reactive/ReactiveProperty.h"

#include <cstdint>

class MPCommunicator;

// The players of the party, as this device sees them. Their communicators add and remove themselves.
class PlayerCommunicatorDirectory final
{
public:
    PlayerCommunicatorDirectory();
    ~PlayerCommunicatorDirectory() { _transportFailure.Dispose(); }
    PlayerCommunicatorDirectory(const PlayerCommunicatorDirectory&) = delete;

    ReactiveList<MPCommunicator*> ObservableMpCommunicators; // in the order in which they came, the host's first
    ReactiveProperty<MPCommunicator*> OwnPlayerCommunicator{nullptr};

    MPCommunicator* HostCommunicator() const; // or null
    const ReadOnlyReactiveProperty<MPCommunicator*>& HostCommunicatorObservable() const { return _host; }
    MPCommunicator* Find(std::int32_t playerNumber) const; // or null

    void SetOwnCommunicator(MPCommunicator* communicator); // or null
    void RemovePlayer(std::uint64_t playerNetworkId);      // his id in the session
    void ClearDirectory();

private:
    void OnTransportFailureCleanup();

    ReactiveProperty<MPCommunicator*> _host{nullptr};
    Disposable _transportFailure; // of the own communicator's session
};
