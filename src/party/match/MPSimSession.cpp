#include "party/match/MPSimSession.h"

#include "base/Log.h"

namespace
{
const MPCommunicator& OwnIn(const PlayerCommunicatorDirectory& directory)
{
    const MPCommunicator* own = directory.OwnPlayerCommunicator.Value();
    if (!own)
        throw std::logic_error("There is no session without a communicator.");
    return *own;
}
} // namespace

MPSimSession::MPSimSession(PlayerCommunicatorDirectory& directory)
    : FrameStepSeconds(Fixed::Ratio(1, static_cast<std::int32_t>(OwnIn(directory).Object().Session().TickRate()))),
      LocalNetworkPlayerNumber(OwnIn(directory).PlayerNumber()),
      _directory(directory)
{
    directory.ObservableMpCommunicators.Added()
        .Subscribe([this](const ListChange<MPCommunicator*>& joined) {
            for (const HandlerOfAll& handler : _handlersOfAll)
                handler.Register(joined.Item->NetworkOwnerClientId());
        })
        .AddTo(_subscriptions);
    directory.ObservableMpCommunicators.Removed()
        .Subscribe([this](const ListChange<MPCommunicator*>& left) { OnPlayerDisconnect(*left.Item); })
        .AddTo(_subscriptions);
}

bool MPSimSession::IsHost() const
{
    return LocalNetworkPlayerNumber == 1;
}

void MPSimSession::SetSessionState(SessionState state)
{
    const bool wasPlaying = _state.Value() == SessionState::Initialized;
    if (IsHost() ? wasPlaying && state != SessionState::Initialized : state == SessionState::Initializing) {
        _curFrame.Set(-1);
        if (MPCommunicator* own = _directory.OwnPlayerCommunicator.Value()) {
            own->SyncHelper().SetCurrentServerFrame(0);
            own->SyncHelper().ForgetHeartbeat();
        }
    }
    _state.Set(state);
}

std::int64_t MPSimSession::ForceUpdateSim(std::int64_t frame)
{
    constexpr std::int64_t Offset = MPSyncHelper::NetworkAdvanceTickOffset;
    std::int64_t ahead = Offset; // of a host who has told nothing yet
    MPCommunicator* own = _directory.OwnPlayerCommunicator.Value();
    if (IsHost()) {
        if (own)
            own->SyncHelper().SetCurrentServerFrame(frame);
        ahead = 0;
    } else if (const auto heard = own ? own->SyncHelper().HeartbeatServerFrame() : std::nullopt) {
        ahead = frame - *heard;
        if (std::abs(ahead) < Offset)
            ahead = 0;
    }
    _curFrame.Set(frame);
    return ahead;
}

std::optional<std::int64_t> MPSimSession::LastFrameToStep() const
{
    const MPCommunicator* own = _directory.OwnPlayerCommunicator.Value();
    const auto heard = own ? own->SyncHelper().HeartbeatServerFrame() : std::nullopt;
    return heard ? std::optional(*heard + MPSyncHelper::NetworkAdvanceTickOffset - 1) : std::nullopt;
}

MPCommunicator& MPSimSession::PlayerOf(ClientId client) const
{
    Log::Detail("Communicators count: {0} joining: networkClientId: {1}", _directory.ObservableMpCommunicators.Count(),
                client);
    MPCommunicator* player = _directory.Find(static_cast<std::int32_t>(client) + 1);
    if (!player)
        throw std::logic_error(Format("Client {0} is not there to be heard.", client));
    return *player;
}

void MPSimSession::OnPlayerDisconnect(const MPCommunicator& communicator)
{
    const ClientId client = communicator.NetworkOwnerClientId();
    Log::Detail("Player disconnected: {0} gameId: {1}", client, client + 1);
    std::erase_if(_listeningToEvents,
                  [client](const auto& listening) { return listening.first.IsNetworkIdOrigin(client); });
}

void MPSimSession::RemoveEventHandlerGroup(const std::string& groupName)
{
    std::erase_if(_handlersOfAll, [&](const HandlerOfAll& handler) { return handler.Group == groupName; });
    std::erase_if(_listeningToEvents, [&](const auto& listening) {
        const EventId& id = listening.first;
        if (id.IsEventGroup(groupName))
            for (MPCommunicator* player : _directory.ObservableMpCommunicators)
                player->Remove(id.EventType);
        return id.IsEventGroup(groupName);
    });
}

void MPSimSession::GetRecordedCommands() const
{
    if (MPCommunicator* host = HostCommunicator())
        host->ReadCommandsForResimulation();
}
