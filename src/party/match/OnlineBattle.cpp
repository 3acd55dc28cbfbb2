#include "party/match/OnlineBattle.h"

#include "base/Log.h"
#include "sim/commands/CommandText.h"
#include "sim/players/NetworkPlayers.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

namespace
{
constexpr std::int32_t HostPlayer = 1;
constexpr std::chrono::milliseconds LongestCatchUp(30);

// Computer opponents think on every device alike: what only they order never travels.
bool IsOfComputers(const SimCommand& order)
{
    return std::holds_alternative<SimCommand_SpawnSpecialUnit>(order) ||
           std::holds_alternative<SimCommand_SpawnScriptedUnit>(order);
}
bool IsAboutPlayers(const SimCommand& order)
{
    return std::holds_alternative<SimCommand_SpawnNetworkPlayer>(order) ||
           std::holds_alternative<SimCommand_DespawnNetworkPlayer>(order) ||
           std::holds_alternative<SimCommand_ConvertPlayerToAI>(order) ||
           std::holds_alternative<SimCommand_RevertAIToPlayer>(order);
}

template <class Order>
SimCommand About(std::int32_t networkPlayer)
{
    Order order;
    order.PlayerNumber = HostPlayer;
    order.NetworkPlayerNumber = networkPlayer;
    return order;
}
} // namespace

OnlineBattle::OnlineBattle(Battle& battle, MPGameSession& session, PlayerCommunicatorDirectory& directory,
                           MakePlayer makePlayer)
    : _battle(battle), _session(session), _directory(directory), _makePlayer(std::move(makePlayer))
{
    MPCommunicator* host = directory.HostCommunicator();
    if (!host)
        throw std::logic_error("There is no match without a host.");
    const auto& orders = host->ResimulationHelper().RecordedCommandList();
    for (const Network_RecordedCommand& recorded : std::vector(orders.Items()))
        Schedule(recorded);
    orders.Added()
        .Subscribe([this](const ListChange<Network_RecordedCommand>& recorded) { Schedule(recorded.Item); })
        .AddTo(_ties);
    directory.ObservableMpCommunicators.Removed()
        .Subscribe([this](const ListChange<MPCommunicator*>& left) {
            if (left.Item->PlayerNumber() == HostPlayer)
                GoOnAlone();
            else if (_session.IsHost())
                GiveToComputer(left.Item->PlayerNumber());
        })
        .AddTo(_ties);
    session.OnReceivedControlMessage.Subscribe([this](const ControlEvent& event) { Hear(event); }).AddTo(_ties);
    if (session.IsHost())
        host->RegisterHostReceivedMessagePreprocessor(
            [this](ClientId sender, const std::string& type, const std::string& json) {
                return Check(sender, type, json);
            });
}

OnlineBattle::~OnlineBattle()
{
    if (MPCommunicator* host = _directory.HostCommunicator())
        host->UnregisterHostReceivedMessagePreprocessor();
}

// ---------------------------------------------------------------- orders

void OnlineBattle::Order(const SimCommand& order)
{
    SimCommand given = order;
    const int player = _session.SimSession().LocalNetworkPlayerNumber;
    BaseOf(given).SentAtFrame = _battle.Frame;
    BaseOf(given).PlayerNumber = _battle.World().NetworkPlayers->NumberInBattle(player).Value;
    if (_isAlone)
        _battle.Order(given);
    else
        Send(given);
}

void OnlineBattle::Send(const SimCommand& order) const
{
    if (MPCommunicator* host = _directory.HostCommunicator())
        host->SendMessageToServerServerRpc(std::string(CommandName(order)), WriteCommand(order));
}

std::optional<std::string> OnlineBattle::Check(ClientId sender, const std::string& type, const std::string& json) const
{
    Result<SimCommand> order = ReadCommand(type, json);
    if (!order || IsOfComputers(*order) || (IsAboutPlayers(*order) && sender != HostClientId))
        return {};
    SimCommand_Base& base = BaseOf(*order);
    const PlayerNumber player = _battle.World().NetworkPlayers->NumberInBattle(static_cast<int>(sender) + 1);
    if (player == PlayerNumber::None || base.SentAtFrame < 0 || base.SentAtFrame > _battle.Frame)
        return {};
    base.PlayerNumber = player.Value;
    // The frame in which it was to act may be over. The next one is not, on any device.
    base.SentAtFrame = std::max(base.SentAtFrame, _battle.Frame + 1 - _battle.Request().OrderDelay);
    return WriteCommand(*order);
}

void OnlineBattle::Schedule(const Network_RecordedCommand& recorded)
{
    const Result<SimCommand> order = ReadCommand(recorded.EventName.Text(), recorded.Json.Text());
    if (!order) {
        Log::Error("The host sent an order that nobody knows: " + order.Why());
        return;
    }
    if (const auto* comes = std::get_if<SimCommand_SpawnNetworkPlayer>(&*order)) {
        const MPCommunicator* host = _directory.HostCommunicator();
        const std::int32_t player = comes->NetworkPlayerNumber;
        if (const auto loadout = host->ResimulationHelper().TryGetCachedPlayerLoadout(player))
            _battle.ExpectNetworkPlayer(player, _makePlayer(player, *loadout));
    }
    _battle.OrderAt(BaseOf(*order).SentAtFrame + _battle.Request().OrderDelay, *order);
}

// ---------------------------------------------------------------- players

void OnlineBattle::Hear(const ControlEvent& event)
{
    const std::int32_t player = std::visit([](const auto& each) { return each.NetworkPlayerNumber; }, event);
    const auto* state = std::get_if<ControlEvent_PlayerState>(&event);
    const bool hasLeft = state && state->CurrentState == MPPlayerState::PlayerLeft;
    if (!_session.IsHost()) {
        if (hasLeft && player == HostPlayer)
            GoOnAlone();
    } else if (hasLeft) {
        GiveToComputer(player);
    } else if (!state) {
        Admit(player);
    }
}

void OnlineBattle::Admit(std::int32_t networkPlayer)
{
    MPResimulationHelper& record = _directory.HostCommunicator()->ResimulationHelper();
    const auto loadout = record.TryGetCachedPlayerLoadout(networkPlayer);
    if (!loadout || loadout->Value.Gorvald.ResId.empty()) {
        Log::Warning(Format("Player {0} brings no Gorvald, and is not let in.", networkPlayer));
        return;
    }
    if (std::ranges::find(_humans, networkPlayer) != _humans.end())
        return;
    _humans.push_back(networkPlayer);
    record.HoldLoadout(networkPlayer);
    SimCommand order = About<SimCommand_SpawnNetworkPlayer>(networkPlayer);
    BaseOf(order).SentAtFrame = _battle.Frame;
    Send(order);
}

void OnlineBattle::GiveToComputer(std::int32_t networkPlayer)
{
    if (std::erase(_humans, networkPlayer) == 0)
        return;
    SimCommand order = About<SimCommand_ConvertPlayerToAI>(networkPlayer);
    BaseOf(order).SentAtFrame = _battle.Frame;
    Send(order);
}

void OnlineBattle::GoOnAlone()
{
    if (_session.IsHost() || std::exchange(_isAlone, true))
        return;
    Log::Information("Host left");
    _battle.LastKnownFrame = std::numeric_limits<std::int64_t>::max();
    if (_battle.World().NetworkPlayers->MayChangeHands(HostPlayer))
        _battle.World().NetworkPlayers->GiveToComputer(HostPlayer, 0);
}

// ---------------------------------------------------------------- frames

int OnlineBattle::Tick()
{
    if (_isAlone)
        return PlayFrame(false);
    if (_session.IsHost()) {
        const int played = PlayFrame(false);
        _session.SimSession().ForceUpdateSim(_battle.Frame);
        return played;
    }
    const auto started = std::chrono::steady_clock::now();
    int played = 0;
    for (;;) {
        const std::int64_t ahead = _session.SimSession().ForceUpdateSim(_battle.Frame + 1);
        _isCatchingUp = ahead < 0;
        if (ahead > 0 || !PlayFrame(_isCatchingUp))
            return played;
        ++played;
        if (!_isCatchingUp || std::chrono::steady_clock::now() - started > LongestCatchUp)
            return played;
    }
}
