#pragma once
#include "base/Fixed.h"
#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"

enum class SessionState : std::int32_t { Idle, Initializing, Initialized, AllPlayersConnected, Disconnected };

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
    MPCommunicator* HostCommunicator() const { return _directory.HostCommunicator(); }

    void SetSessionState(SessionState state);
    // With the ticks since the match began. 0: step this frame. Above: wait, the host is not as far. Below: catch up.
    std::int64_t ForceUpdateSim(std::int64_t frame);

    // Hears this event of all players, of those who join later too, with the number of the player who sent it.
    template <class Record>
    void RegisterEventHandlerAll(const std::string& groupName, const std::string& eventName,
                                 std::function<void(std::int32_t player, const Record&)> callback)
    {
        _handlers.push_back({groupName, eventName, [eventName, callback](MPCommunicator& player) {
                                 player.On<Record>(eventName, [callback, number = player.PlayerNumber()](
                                                                  const Record& event) { callback(number, event); });
                             }});
        for (MPCommunicator* player : _directory.ObservableMpCommunicators)
            _handlers.back().Place(*player);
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
    struct Handler {
        std::string Group;
        std::string Event;
        std::function<void(MPCommunicator&)> Place;
    };
    bool IsHost() const;

    PlayerCommunicatorDirectory& _directory;
    ReactiveProperty<SessionState> _state{SessionState::Idle};
    ReactiveProperty<std::int64_t> _curFrame{-1};
    std::vector<Handler> _handlers;
    DisposableGroup _subscriptions;
};
