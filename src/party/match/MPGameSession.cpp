#include "party/match/MPGameSession.h"

#include "base/Log.h"

MPGameSession::MPGameSession(PlayerCommunicatorDirectory& directory) : _directory(directory)
{
    Log::Detail("Creating simsession");
    directory.ObservableMpCommunicators.CountChanges()
        .Subscribe([](std::size_t count) { Log::Detail("Updated player count: {0}", count); })
        .AddTo(_onDisposeDisposer);
    _simSession.CurrentState()
        .Subscribe([this](SessionState state) { OnSessionStateChanged(state); })
        .AddTo(_onDisposeDisposer);
    Listen(_recordedStartMatch);
    Listen(_recordedPlayerStates);
}

MPGameSession::~MPGameSession()
{
    Log::Detail("Disposing gamesession");
    _simSession.RemoveEventHandlerGroup(ControlGroup);
}

template <class Record>
void MPGameSession::Listen(Recorded<Record>& recorded)
{
    _simSession.RegisterEventHandlerAll<Record>(
        ControlGroup, Record::EventName, [this, &recorded](std::int32_t player, const Record& event) {
            if (event.NetworkPlayerNumber == player)
                Hear(event, recorded);
            else
                Log::Warning(Format("Player {0} sent a {1} of player {2}.", player, Record::EventName,
                                    event.NetworkPlayerNumber));
        });
}

template <class Record>
void MPGameSession::Hear(const Record& event, Recorded<Record>& recorded)
{
    const bool isHeldBack = IsHost() && _shouldRecordControlCommands;
    Log::Detail("{0} {1}: {2}", isHeldBack ? "Recording" : "Invoking", Record::LogName, event.NetworkPlayerNumber);
    if (!isHeldBack)
        return OnReceivedControlMessage.Publish(event);
    const auto earlier = std::ranges::find(recorded, event.NetworkPlayerNumber, &Record::NetworkPlayerNumber);
    if (earlier == recorded.end())
        recorded.push_back(event);
    else
        *earlier = event;
}

template <class Record>
void MPGameSession::DeliverRecorded(Recorded<Record>& recorded)
{
    for (const Record& event : std::exchange(recorded, {}))
        Hear(event, recorded);
}

void MPGameSession::OnSessionStateChanged(SessionState newState)
{
    MPCommunicator* own = _directory.OwnPlayerCommunicator.Value();
    if (!own)
        return;
    _shouldRecordControlCommands = newState != SessionState::Initialized;
    if (newState == SessionState::Initialized) {
        DeliverRecorded(_recordedStartMatch);
        DeliverRecorded(_recordedPlayerStates);
    } else if (IsHost() && newState == SessionState::Initializing) {
        _recordedStartMatch.clear(); // who came too late for the last match is at home again
        _recordedPlayerStates.clear();
        own->ResimulationHelper().ClearRecordedCommands();
    } else if (IsHost() && newState == SessionState::Idle) {
        own->ServerSetLevelServerRpc("", ""); // he chooses anew
        own->ResimulationHelper().ReleaseLoadouts();
    }
    own->SetSelfToReady(newState == SessionState::Initialized);
}

void MPGameSession::SetLocalState(MPPlayerState newLocalState)
{
    ControlEvent_PlayerState event;
    event.NetworkPlayerNumber = _simSession.LocalNetworkPlayerNumber;
    event.CurrentState = newLocalState;
    SendEvent(ControlEvent_PlayerState::EventName, event);
}

void MPGameSession::SetupArena(const std::string& islandId, const std::string& levelId)
{
    if (MPCommunicator* own = _directory.OwnPlayerCommunicator.Value())
        own->ServerSetLevelServerRpc(islandId, levelId);
}
