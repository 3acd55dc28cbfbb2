#include "party/match/MPGameSession.h"

#include "base/Log.h"

MPGameSession::MPGameSession(PlayerCommunicatorDirectory& directory) : _directory(directory)
{
    _simSession.CurrentState()
        .Subscribe([this](SessionState state) { OnSessionStateChanged(state); })
        .AddTo(_onDisposeDisposer);
    Listen(_recordedStartMatch);
    Listen(_recordedPlayerStates);
}

template <class Record>
void MPGameSession::Listen(std::map<std::int32_t, Record>& recorded)
{
    _simSession.RegisterEventHandlerAll<Record>(
        ControlGroup, Record::EventName, [this, &recorded](std::int32_t player, const Record& event) {
            if (event.NetworkPlayerNumber != player)
                Log::Warning(Format("Player {0} sent a {1} of player {2}.", player, Record::EventName,
                                    event.NetworkPlayerNumber));
            else if (IsHost() && _shouldRecordControlCommands)
                recorded[player] = event;
            else
                OnReceivedControlMessage.Publish(event);
        });
}

template <class Record>
void MPGameSession::DeliverRecorded(std::map<std::int32_t, Record>& recorded)
{
    for (const auto& [player, event] : std::exchange(recorded, {}))
        OnReceivedControlMessage.Publish(event);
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
