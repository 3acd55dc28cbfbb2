#pragma once
#include "party/match/ControlEvents.h"
#include "party/match/MPSimSession.h"

// What the players of a party tell each other around a battle. The host keeps it back until his own battle is ready.
class MPGameSession final
{
public:
    explicit MPGameSession(PlayerCommunicatorDirectory& directory); // when the own communicator stands
    ~MPGameSession();
    MPGameSession(const MPGameSession&) = delete;

    Event<ControlEvent> OnReceivedControlMessage;
    Event<> OnSessionEnded; // whoever ends it before the party does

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
    using Recorded = std::vector<Record>; // the latest of each player, in the order of their first
    template <class Record>
    void Listen(Recorded<Record>& recorded);
    template <class Record>
    void Hear(const Record& event, Recorded<Record>& recorded);
    template <class Record>
    void DeliverRecorded(Recorded<Record>& recorded);
    void OnSessionStateChanged(SessionState newState);

    PlayerCommunicatorDirectory& _directory;
    MPSimSession _simSession{_directory};
    bool _shouldRecordControlCommands = true;
    Recorded<ControlEvent_StartMatch> _recordedStartMatch;
    Recorded<ControlEvent_PlayerState> _recordedPlayerStates;
    DisposableGroup _onDisposeDisposer;
};
