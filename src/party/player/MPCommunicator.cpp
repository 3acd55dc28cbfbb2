#include "party/player/MPCommunicator.h"

#include "base/Log.h"
#include "base/Random.h"
#include "party/match/MPStateCheck.h"
#include "party/player/PlayerCommunicatorDirectory.h"

namespace
{
constexpr const char* TemplateName = "Communicator";
constexpr int MostOrdersPerSecond = 20;
constexpr int OrdersThatEndPatience = 100;
} // namespace

NetworkTemplate CommunicatorTemplate(PlayerCommunicatorDirectory& directory)
{
    return {TemplateName, [&directory](NetworkObject& object) {
                object.Add<MPCommunicator>(directory);
                object.Add<MPPlayerInformation>();
                object.Add<MPSyncHelper>(directory);
                object.Add<MPResimulationHelper>();
                object.Add<MPStateCheck>();
            }};
}

MPPlayerCommunicatorManager::MPPlayerCommunicatorManager(NetworkManager& network,
                                                         PlayerCommunicatorDirectory& directory)
{
    network.OnClientConnected
        .Subscribe([&network, &directory](ClientId client) {
            if (network.IsHost() && !directory.Find(static_cast<std::int32_t>(client) + 1))
                network.SpawnAsPlayerObject(TemplateName, client);
        })
        .AddTo(_ties);
}

void MPCommunicator::OnNetworkSpawn()
{
    PlayerInformation()
        .Loadout.OnValueChanged
        .Subscribe([this](const Network_PlayerLoadout&, const Network_PlayerLoadout& loadout) {
            MPCommunicator* host = _directory.HostCommunicator();
            if (IsOwner() && host)
                host->ResimulationHelper().RecordPlayerLoadoutServerRpc(PlayerNumber(), loadout);
        })
        .AddTo(_ties);
    IsReadyNetworkVariable.OnValueChanged.Subscribe([this](bool, bool isReady) { _isReady.Set(isReady); }).AddTo(_ties);
    _isReady.Set(IsReady());
    LevelId.OnValueChanged
        .Subscribe([this](const auto&, const FixedText<128>& level) { _chosenLevel.Set(level.Text()); })
        .AddTo(_ties);
    _chosenLevel.Set(LevelId.Value().Text());
    if (IsHost() && IsOwner()) {
        ServerResetSeedServerRpc();
        Object()
            .Session()
            .OnNetworkTick
            .Subscribe([this] {
                if (++_ticks % Object().Session().TickRate() == 0)
                    _ordersThisSecond.clear();
            })
            .AddTo(_ties);
    }
    _directory.ObservableMpCommunicators.Add(this);
    if (IsOwner())
        _directory.OwnPlayerCommunicator.Set(this);
}

void MPCommunicator::OnNetworkDespawn()
{
    if (_directory.OwnPlayerCommunicator.Value() == this)
        _directory.OwnPlayerCommunicator.Set(nullptr);
    _directory.ObservableMpCommunicators.Remove(this);
    _ties.Dispose();
}

void MPCommunicator::ResetSeed()
{
    if (IsOwnedByServer())
        RandomSeed.Set(SeededRandom().NextInt());
}

void MPCommunicator::SetLevel(const std::string& islandId, const std::string& levelId)
{
    const auto island = FixedText<128>::From(islandId);
    const auto level = FixedText<128>::From(levelId);
    if (!IsOwnedByServer() || !island || !level)
        return;
    IslandId.Set(*island);
    LevelId.Set(*level);
    ResetSeed();
}

void MPCommunicator::Receive(const std::string& type, const std::string& json)
{
    if (IsOwner())
        return;
    const auto callback = _eventCallbacks.find(type);
    if (callback == _eventCallbacks.end())
        Log::Information(Format("MPCommunicator:{0} No _evenCallbacks for: {1}", PlayerNumber(), type.substr(0, 64)));
    else if (!EventCallback(callback->second)(json))
        Log::Warning(Format("Player {0} sent a {1} that can't be read.", PlayerNumber(), type));
}

bool MPCommunicator::IsTooFast(ClientId sender)
{
    const int orders = ++_ordersThisSecond[sender];
    if (orders == MostOrdersPerSecond + 1)
        Log::Warning(Format("Client {0} gives too many orders.", sender));
    if (orders >= OrdersThatEndPatience)
        Object().Session().Disconnect(sender, "he gives far too many orders");
    return orders > MostOrdersPerSecond;
}

void MPCommunicator::RecordOrder(ClientId sender, const std::string& type, const std::string& json)
{
    if (!IsOwnedByServer() || (sender != HostClientId && (!_preprocess || IsTooFast(sender))))
        return;
    const std::optional<std::string> checked = _preprocess ? _preprocess(sender, type, json) : json;
    if (checked)
        ResimulationHelper().RecordCommands(type, *checked);
    else
        Log::Warning(Format("An order of client {0} was refused: {1}", sender, type.substr(0, 64)));
}

void MPCommunicator::ReadCommandsForResimulation()
{
    const MPCommunicator* host = _directory.HostCommunicator();
    if (!host)
        return;
    const std::vector<Network_RecordedCommand> recorded = host->ResimulationHelper().RecordedCommandList().Items();
    for (const Network_RecordedCommand& command : recorded) {
        const auto callback = _eventCallbacks.find(command.EventName.Text());
        if (callback == _eventCallbacks.end())
            return;
        EventCallback(callback->second)(command.Json.Text());
    }
}
