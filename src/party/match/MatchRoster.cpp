#include "party/match/MatchRoster.h"

#include "base/Log.h"
#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

namespace
{
constexpr int MostComings = 100;      // of one player into one battle, however bad his connection is
constexpr int SecondsToComeBack = 10; // before a computer plays for who is cut off

template <class Order>
Order About(std::int32_t networkPlayer)
{
    Order order;
    order.PlayerNumber = MatchRoster::HostPlayer;
    order.NetworkPlayerNumber = networkPlayer;
    return order;
}
} // namespace

MatchRoster::MatchRoster(Battle& battle, PlayerCommunicatorDirectory& directory, MakePlayer makePlayer, SendOrder send)
    : _battle(battle), _directory(directory), _makePlayer(std::move(makePlayer)), _send(std::move(send))
{
    FollowConnections(directory.HostCommunicator()->Object().Session());
}

// Who is cut off has a while to come back in, and his player back whenever he does, unasked.
void MatchRoster::FollowConnections(NetworkManager& network)
{
    network.OnClientAway
        .Subscribe([this](ClientId client) {
            if (const std::int32_t player = static_cast<std::int32_t>(client) + 1; IsHuman(player))
                _cutOff.emplace(player, _battle.Frame);
        })
        .AddTo(_ties);
    network.OnClientBack
        .Subscribe([this](ClientId client) {
            const std::int32_t player = static_cast<std::int32_t>(client) + 1;
            if (_cutOff.erase(player) != 0 && !IsHuman(player))
                Admit(player);
        })
        .AddTo(_ties);
}

// Whatever a player says that he brings: what can't be made here can't be made on any device.
bool MatchRoster::CanFight(std::int32_t networkPlayer, const Network_PlayerLoadout& loadout) const
{
    try {
        _makePlayer(networkPlayer, loadout);
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

void MatchRoster::Admit(std::int32_t networkPlayer)
{
    const MPCommunicator& host = *_directory.HostCommunicator();
    if (++_comings[networkPlayer] > MostComings)
        return host.Object().Session().Disconnect(static_cast<ClientId>(networkPlayer) - 1,
                                                  "he comes and goes without end");
    MPResimulationHelper& record = host.ResimulationHelper();
    const auto loadout = record.TryGetCachedPlayerLoadout(networkPlayer);
    if (IsHuman(networkPlayer))
        return;
    if (!loadout || !CanFight(networkPlayer, *loadout)) {
        Log::Warning(Format("Player {0} brings no Gorvald, and is not let in.", networkPlayer));
        return;
    }
    _humans.push_back(networkPlayer);
    record.HoldLoadout(networkPlayer);
    Send(About<SimCommand_SpawnNetworkPlayer>(networkPlayer));
}

bool MatchRoster::IsHuman(std::int32_t networkPlayer) const
{
    return std::ranges::find(_humans, networkPlayer) != _humans.end();
}

void MatchRoster::Leave(std::int32_t networkPlayer)
{
    _cutOff.erase(networkPlayer);
    GiveToComputer(networkPlayer);
}

void MatchRoster::GiveToComputer(std::int32_t networkPlayer)
{
    if (std::erase(_humans, networkPlayer) == 0)
        return;
    Send(MakeComputerOrder(_battle, networkPlayer));
}

void MatchRoster::GiveUpOnTheSilent()
{
    for (const auto& [player, since] : _cutOff)
        if (_battle.Frame - since >= SecondsToComeBack * _battle.Request().FramesPerSecond)
            GiveToComputer(player);
}

// Opponents' minds would do badly: most of them leave the fighting to what their level has scripted.
SimCommand MatchRoster::MakeComputerOrder(Battle& battle, std::int32_t networkPlayer)
{
    const auto& minds = battle.World().Data.AiRecipes.AllPairs();
    const auto twin = std::ranges::find(minds, "ai_twin", [](const auto& mind) { return mind.first; });
    SimCommand_ConvertPlayerToAI order = About<SimCommand_ConvertPlayerToAI>(networkPlayer);
    if (twin == minds.end())
        Log::Warning("The content has no ai_twin, the mind that plays on for players who have gone");
    else
        order.AIStrategyIndex = static_cast<std::int32_t>(std::distance(minds.begin(), twin));
    return order;
}

void MatchRoster::Send(SimCommand order) const
{
    BaseOf(order).SentAtFrame = _battle.Frame;
    _send(order);
}
