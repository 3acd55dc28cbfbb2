#pragma once
#include "party/match/ControlEvents.h"
#include "party/match/MPSimSession.h"

// What the players of a party tell each other around a battle. The host keeps it back until his own battle is ready.
class MPGameSession final
{
public:
    explicit MPGameSession(PlayerCommunicatorDirectory& directory); // when the own communicator stands
    ~MPGameSession() { _simSession.RemoveEventHandlerGroup(ControlGroup); }
    MPGameSession(const MPGameSession&) = delete;

    Event<ControlEvent> OnReceivedControlMessage;

    MPSimSession& SimSession() { return _simSession; }
    bool IsHost() const { return _simSession.LocalNetworkPlayerNumber == 1; }
    int ConnectedPlayers() const { return static_cast<int>(_directory.ObservableMpCommunicators.Count()); }

    void SetLocalState(MPPlayerState newLocalState);
    template <class Record>
    void SendEvent(const std::string& eventName, const Record& event)
    {
        _simSession.Send(eventName, event);
    }
    void SetupArena(const std::string& islandId, const std::string& levelId); // at the host, with a fresh seed

private:
    static constexpr const char* ControlGroup = "control";

    template <class Record>
    void Listen(std::map<std::int32_t, Record>& recorded);
    template <class Record>
    void DeliverRecorded(std::map<std::int32_t, Record>& recorded);
    void OnSessionStateChanged(SessionState newState);

    PlayerCommunicatorDirectory& _directory;
    MPSimSession _simSession{_directory};
    bool _shouldRecordControlCommands = true;
    std::map<std::int32_t, ControlEvent_StartMatch> _recordedStartMatch; // by player
    std::map<std::int32_t, ControlEvent_PlayerState> _recordedPlayerStates;
    DisposableGroup _onDisposeDisposer;
};
