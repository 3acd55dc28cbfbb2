#pragma once
#include "base/Json.h"
#include "party/player/MPPlayerInformation.h"
#include "party/player/MPResimulationHelper.h"
#include "party/player/MPSyncHelper.h"
#include "reactive/Event.h"
#include "reactive/ReactiveProperty.h"

class PlayerCommunicatorDirectory;

// A player on every device of the party. The host passes his events on to all others. Orders go to the host, who checks
// and records them, and everybody hears them from that record.
class MPCommunicator final : public NetworkBehaviour
{
public:
    // False: it can't be read.
    using EventCallback = std::shared_ptr<const std::function<bool(const std::string& json)>>;
    // Gives the order as it is to be recorded, or nothing: it is refused.
    using Preprocessor =
        std::function<std::optional<std::string>(ClientId sender, const std::string& type, const std::string& json)>;

    explicit MPCommunicator(PlayerCommunicatorDirectory& directory) : _directory(directory) {}

    std::int32_t PlayerNumber() const { return static_cast<std::int32_t>(OwnerClientId()) + 1; } // the host is 1
    ClientId NetworkOwnerClientId() const { return OwnerClientId(); }
    std::string ClientIdText() const { return std::to_string(OwnerClientId() + 1); } // for the log
    bool IsReady() const { return IsReadyNetworkVariable.Value(); }                  // his battle stands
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
    void Send(const std::string& type, const std::string& rawJson); // by its owner alone
    template <class Record>
    void SendEvent(const std::string& eventName, const Record& record)
    {
        Send(eventName, WriteJson(record));
    }
    // For messages and orders with this name; a later one takes its place. What it returns is good for Remove.
    template <class Record>
    EventCallback On(const std::string& eventName, std::function<void(const Record&)> callback)
    {
        return OnInternal(eventName, std::make_shared<const std::function<bool(const std::string&)>>(
                                         [callback = std::move(callback)](const std::string& json) {
                                             const auto record = ReadJson<Record>(json, FixedText<512>::MostText);
                                             if (record)
                                                 callback(*record);
                                             return static_cast<bool>(record);
                                         }));
    }
    EventCallback OnInternal(const std::string& eventName, EventCallback callback);
    void Remove(const std::string& eventName) { _eventCallbacks.erase(eventName); }
    void Remove(const EventCallback& callback); // whatever it listens to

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
    // For each order of this device's player, in turn: it stands last in the record now, or was refused.
    Event<bool> OnOrderAnswered;

    void SetSelfToReady(bool isReady) { FlagAsReadyServerRpc(isReady); }

    ServerRpc<bool> FlagAsReadyServerRpc{*this, CalledBy::Owner,
                                         [this](ClientId, bool isReady) { IsReadyNetworkVariable.Set(isReady); }};
    ServerRpc<> ServerResetSeedServerRpc{*this, CalledBy::Owner, [this](ClientId) { ResetSeed(); }};
    ServerRpc<std::string, std::string> ServerSetLevelServerRpc{
        *this, CalledBy::Owner,
        [this](ClientId, const std::string& islandId, const std::string& levelId) { SetLevel(islandId, levelId); }};
    ServerRpc<std::string, std::string> SendMessageServerRpc{
        *this, CalledBy::Owner,
        [this](ClientId, const std::string& type, const std::string& json) { Relay(type, json); }};
    ServerRpc<std::string, std::string> SendMessageToServerServerRpc{
        *this, CalledBy::Everybody,
        [this](ClientId sender, const std::string& type, const std::string& json) { TakeOrder(sender, type, json); }};
    ClientRpc<std::string, std::string> ReceiveMessageClientRpc{
        *this, [this](const std::string& type, const std::string& json) { Receive(type, json); }};
    ClientRpc<bool> AnswerOrderClientRpc{*this, [this](bool isRecorded) {
                                             if (IsOwner())
                                                 OnOrderAnswered.Publish(isRecorded);
                                         }};

    void OnNetworkSpawn() override;
    void OnNetworkDespawn() override;

private:
    void ResetSeed();
    void SetLevel(const std::string& islandId, const std::string& levelId);
    void TakeOrder(ClientId sender, const std::string& type, const std::string& json);
    bool RecordOrder(ClientId sender, const std::string& type, const std::string& json);
    bool IsTooFast(ClientId sender);
    void Relay(const std::string& type, const std::string& json);
    void Receive(const std::string& type, const std::string& json);
    void Note(const char* what, const std::string& type) const; // of an event, in the log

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
    ~MPPlayerCommunicatorManager();
    MPPlayerCommunicatorManager(const MPPlayerCommunicatorManager&) = delete;

private:
    DisposableGroup _ties;
};
