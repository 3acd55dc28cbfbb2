#pragma once
#include "base/Json.h"
#include "party/player/MPPlayerInformation.h"
#include "party/player/MPResimulationHelper.h"
#include "party/player/MPSyncHelper.h"
#include "reactive/ReactiveProperty.h"

class PlayerCommunicatorDirectory;

// A player on every device of the party. Events go from him through the host to all others; orders go to the host, who
// checks and records them, and everybody hears them from that record.
class MPCommunicator final : public NetworkBehaviour
{
public:
    // For messages and orders with this name; a later one takes its place. False: it can't be read.
    using EventCallback = std::function<bool(const std::string& json)>;
    // Gives the order as it is to be recorded, or nothing: it is refused.
    using Preprocessor =
        std::function<std::optional<std::string>(ClientId sender, const std::string& type, const std::string& json)>;

    explicit MPCommunicator(PlayerCommunicatorDirectory& directory) : _directory(directory) {}

    std::int32_t PlayerNumber() const { return static_cast<std::int32_t>(OwnerClientId()) + 1; } // the host is 1
    ClientId NetworkOwnerClientId() const { return OwnerClientId(); }
    bool IsReady() const { return IsReadyNetworkVariable.Value(); }
    const ReadOnlyReactiveProperty<bool>& IsReadyObservable() const { return _isReady; }
    const ReadOnlyReactiveProperty<std::string>& ChosenLevel() const { return _chosenLevel; } // empty: none yet
    MPPlayerInformation& PlayerInformation() const { return *Object().Get<MPPlayerInformation>(); }
    MPSyncHelper& SyncHelper() const { return *Object().Get<MPSyncHelper>(); }
    MPResimulationHelper& ResimulationHelper() const { return *Object().Get<MPResimulationHelper>(); }

    NetworkVariable<bool> IsReadyNetworkVariable{*this};
    NetworkVariable<std::int32_t> RandomSeed{*this}; // these three on the host's object only
    NetworkVariable<FixedText<128>> LevelId{*this};
    NetworkVariable<FixedText<128>> IslandId{*this};

    // --- Events, to all other players
    template <class Record>
    void SendEvent(const std::string& eventName, const Record& record)
    {
        if (IsOwner())
            SendMessageServerRpc(eventName, WriteJson(record));
    }
    template <class Record>
    void On(const std::string& eventName, std::function<void(const Record&)> callback)
    {
        _eventCallbacks[eventName] = [callback](const std::string& json) {
            const Result<Record> record = ReadJson<Record>(json, FixedText<512>::MostText);
            if (record)
                callback(*record);
            return static_cast<bool>(record);
        };
    }
    void Remove(const std::string& eventName) { _eventCallbacks.erase(eventName); }

    // --- Orders, to the host
    template <class Record>
    void SendEventToServerCom(const std::string& eventName, const Record& record)
    {
        SendMessageToServerServerRpc(eventName, WriteJson(record));
    }
    // The host's battle checks what others send. Without it nobody's orders are recorded but his own.
    void RegisterHostReceivedMessagePreprocessor(Preprocessor preprocessor) { _preprocess = std::move(preprocessor); }
    void UnregisterHostReceivedMessagePreprocessor() { _preprocess = nullptr; }
    void ReadCommandsForResimulation(); // all of the host's record, from the first, to the callbacks here

    void SetSelfToReady(bool isReady) { FlagAsReadyServerRpc(isReady); }

    ServerRpc<bool> FlagAsReadyServerRpc{*this, CalledBy::Owner,
                                         [this](ClientId, bool isReady) { IsReadyNetworkVariable.Set(isReady); }};
    ServerRpc<> ServerResetSeedServerRpc{*this, CalledBy::Owner, [this](ClientId) { ResetSeed(); }};
    ServerRpc<std::string, std::string> ServerSetLevelServerRpc{
        *this, CalledBy::Owner,
        [this](ClientId, const std::string& islandId, const std::string& levelId) { SetLevel(islandId, levelId); }};
    ServerRpc<std::string, std::string> SendMessageServerRpc{
        *this, CalledBy::Owner,
        [this](ClientId, const std::string& type, const std::string& json) { ReceiveMessageClientRpc(type, json); }};
    ServerRpc<std::string, std::string> SendMessageToServerServerRpc{
        *this, CalledBy::Everybody,
        [this](ClientId sender, const std::string& type, const std::string& json) { RecordOrder(sender, type, json); }};
    ClientRpc<std::string, std::string> ReceiveMessageClientRpc{
        *this, [this](const std::string& type, const std::string& json) { Receive(type, json); }};

    void OnNetworkSpawn() override;
    void OnNetworkDespawn() override;

private:
    void ResetSeed();
    void SetLevel(const std::string& islandId, const std::string& levelId);
    void RecordOrder(ClientId sender, const std::string& type, const std::string& json);
    bool IsTooFast(ClientId sender);
    void Receive(const std::string& type, const std::string& json);

    PlayerCommunicatorDirectory& _directory;
    ReactiveProperty<bool> _isReady{false};
    ReactiveProperty<std::string> _chosenLevel;
    std::map<std::string, EventCallback> _eventCallbacks;
    Preprocessor _preprocess;
    std::map<ClientId, int> _ordersThisSecond;
    unsigned _ticks = 0;
    DisposableGroup _ties;
};

// The object that the host spawns for each player.
NetworkTemplate CommunicatorTemplate(PlayerCommunicatorDirectory& directory);

// Gives every player who connects his communicator, as long as it lives.
class MPPlayerCommunicatorManager final
{
public:
    MPPlayerCommunicatorManager(NetworkManager& network, PlayerCommunicatorDirectory& directory);

private:
    DisposableGroup _ties;
};
