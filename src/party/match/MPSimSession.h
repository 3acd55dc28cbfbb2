#pragma once
#include "base/Fixed.h"
#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"

enum class SessionState : std::int32_t { Idle, Initializing, Initialized, AllPlayersConnected, Disconnected };

// What of whom somebody listens to.
struct EventId {
    std::string EventGroup; // by which its handlers are removed
    std::string EventType;
    ClientId NetworkOwnerIdOrigin = HostClientId;

    bool IsEventGroup(std::string_view group) const { return EventGroup == group; }
    bool IsEventType(std::string_view type) const { return EventType == type; }
    bool IsNetworkIdOrigin(ClientId client) const { return NetworkOwnerIdOrigin == client; }
    std::string ToString() const { return Format("{0}:{1}:{2}", EventGroup, EventType, NetworkOwnerIdOrigin); }
    auto operator<=>(const EventId&) const = default;
};

// The clock of an online battle, and who hears what the other players say of it. Frames come with the network's ticks;
// a client stays within ten frames of what the host has told.
class MPSimSession final
{
public:
    explicit MPSimSession(PlayerCommunicatorDirectory& directory); // when the own communicator stands

    const ReadOnlyReactiveProperty<SessionState>& CurrentState() const { return _state; }
    const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const { return _curFrame; } // -1: none yet
    const Fixed FrameStepSeconds;
    const std::int32_t LocalNetworkPlayerNumber;
    const std::int32_t SessionSeed = 0; // a match takes the RandomSeed of its host
    MPCommunicator* HostCommunicator() const { return _directory.HostCommunicator(); }

    void SetSessionState(SessionState state);
    bool UpdateSim(float /*seconds*/) const { return false; } // time alone plays no frame
    // With the ticks since the match began. 0: step this frame. Above: wait, the host is not as far. Below: catch up.
    std::int64_t ForceUpdateSim(std::int64_t frame);
    std::optional<std::int64_t> LastFrameToStep() const; // at a client, as far as the host has told

    // Hears this event of all players, of those who join later too, with the number of the player who sent it.
    template <class Record>
    void RegisterEventHandlerAll(const std::string& groupName, const std::string& eventName,
                                 const std::function<void(std::int32_t player, const Record&)>& callback)
    {
        _handlersOfAll.push_back(
            {groupName, [=, this](ClientId client) { RegisterEventHandler(groupName, eventName, client, callback); }});
        for (const MPCommunicator* player : std::vector(_directory.ObservableMpCommunicators.Items()))
            _handlersOfAll.back().Register(player->NetworkOwnerClientId());
    }
    // Of one player, who is there. The first handler of a group stays.
    template <class Record>
    void RegisterEventHandler(const std::string& groupName, const std::string& eventName, ClientId networkClientId,
                              const std::function<void(std::int32_t player, const Record&)>& callback)
    {
        const EventId id{groupName, eventName, networkClientId};
        if (_listeningToEvents.contains(id))
            return;
        MPCommunicator& player = PlayerOf(networkClientId);
        _listeningToEvents[id] = player.On<Record>(
            eventName, [callback, number = player.PlayerNumber()](const Record& event) { callback(number, event); });
    }
    void RemoveEventHandlerGroup(const std::string& groupName);

    template <class Record>
    void Send(const std::string& eventName, const Record& event) const // to all others
    {
        if (MPCommunicator* own = _directory.OwnPlayerCommunicator.Value())
            own->SendEvent(eventName, event);
    }
    template <class Record>
    void SendToServer(const std::string& eventName, const Record& order) const
    {
        if (MPCommunicator* host = HostCommunicator())
            host->SendEventToServerCom(eventName, order);
    }
    void GetRecordedCommands() const; // all of them again, to the host's callbacks on this device

private:
    struct HandlerOfAll {
        std::string Group;
        std::function<void(ClientId)> Register;
    };
    bool IsHost() const;
    MPCommunicator& PlayerOf(ClientId client) const;
    void OnPlayerDisconnect(const MPCommunicator& communicator);

    PlayerCommunicatorDirectory& _directory;
    ReactiveProperty<SessionState> _state{SessionState::Idle};
    ReactiveProperty<std::int64_t> _curFrame{-1};
    std::map<EventId, MPCommunicator::EventCallback> _listeningToEvents;
    std::vector<HandlerOfAll> _handlersOfAll;
    DisposableGroup _subscriptions;
};
