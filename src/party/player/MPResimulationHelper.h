#pragma once
#include "online/messages/FixedText.h"
#include "online/objects/NetworkBehaviour.h"
#include "online/objects/NetworkList.h"
#include "online/objects/NetworkVariable.h"
#include "online/objects/RemoteCall.h"
#include "party/player/NetworkLoadout.h"

#include <map>

class PlayerCommunicatorDirectory;

struct Network_RecordedCommand {
    FixedText<64> EventName;
    FixedText<512> Json;

    void NetworkSerialize(auto& serializer) { serializer(EventName, Json); }
    bool operator==(const Network_RecordedCommand&) const = default;
};

// The latest loadout of every player who is here, or has taken part in the present match.
struct Network_PlayerLoadoutCache {
    std::vector<Network_RecordedPlayerLoadout> PlayerLoadouts;

    void NetworkSerialize(auto& serializer) { serializer(PlayerLoadouts); }
    bool operator==(const Network_PlayerLoadoutCache&) const = default;
};

// From what stands here on the host's object, any device can play a match again from its first frame: all orders, in
// the order in which the host received them, and the players' loadouts.
class MPResimulationHelper final : public NetworkBehaviour
{
public:
    explicit MPResimulationHelper(const PlayerCommunicatorDirectory& directory) : _directory(directory) {}

    const NetworkList<Network_RecordedCommand>& RecordedCommandList() const { return _recordedCommandList; }
    std::optional<Network_PlayerLoadout> TryGetCachedPlayerLoadout(std::int32_t networkPlayerNumber) const;

    bool RecordCommandsForResim = true; // the host's: while it is false, nobody's orders act

    bool RecordCommands(const std::string& eventName, const std::string& json); // at the host, on his own object
    void ClearRecordedCommands() { ClearRecordedCommandsServerRpc(); }
    // From the order that admits a player to the end of a match, everybody takes his loadout from here.
    void HoldLoadout(std::int32_t networkPlayerNumber) { _held.try_emplace(networkPlayerNumber); }
    void ReleaseLoadouts(); // what players have changed meanwhile is for the next match
    void NetworkListDebug(const ListChange<Network_RecordedCommand>& change) const; // for the list's Added()

private:
    NetworkList<Network_RecordedCommand> _recordedCommandList{*this};
    NetworkVariable<Network_PlayerLoadoutCache> _playerLoadoutCache{*this};

public:
    ServerRpc<> ClearRecordedCommandsServerRpc{*this, CalledBy::Owner,
                                               [this](ClientId) { _recordedCommandList.Clear(); }};
    // Everybody for himself.
    ServerRpc<std::int32_t, Network_PlayerLoadout> RecordPlayerLoadoutServerRpc{
        *this, CalledBy::Everybody, [this](ClientId sender, std::int32_t number, const Network_PlayerLoadout& loadout) {
            RecordPlayerLoadout(sender, number, loadout);
        }};
    // The host's own, past every check. Others' orders go through his MPCommunicator.
    ServerRpc<std::string, std::string> RecordCommandsServerRpc{
        *this, CalledBy::Owner,
        [this](ClientId, const std::string& eventName, const std::string& json) { RecordCommands(eventName, json); }};

private:
    void RecordPlayerLoadout(ClientId sender, std::int32_t number, const Network_PlayerLoadout& loadout);
    void Keep(std::int32_t number, const Network_PlayerLoadout& loadout);

    const PlayerCommunicatorDirectory& _directory;
    std::map<std::int32_t, std::optional<Network_PlayerLoadout>> _held; // with what the player has changed to
};
