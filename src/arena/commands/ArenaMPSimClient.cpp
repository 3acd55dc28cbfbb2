/*
 * Joins a networked battle to the game's own frame clock. Ticks of the network play the frames
 * while the match has its host, and UpdateSim takes over with real time once it is alone; both
 * ways lead into PlayNextFrame, which ticks the match and then publishes the battle's frame
 * number. Inject builds the match and ties local orders and a forfeit to it, so it has to run
 * before Begin and the queries, which use the match unchecked.
 */
#include "arena/commands/ArenaMPSimClient.h"

#include "arena/battle/ArenaObservables.h"
#include "arena/commands/UnscheduledLocalCommand.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "encounters/BattleRequest.h"
#include "engine/container/Container.h"
#include "party/MPPartyService.h"
#include "party/match/MPArenaConfig.h"
#include "party/match/MPGameSessionManager.h"
#include "party/match/OnlineBattle.h"

ArenaMPSimClient::ArenaMPSimClient() = default;
// Defined here because the header only declares OnlineBattle, and the unique_ptr needs the whole
// type to delete it.
ArenaMPSimClient::~ArenaMPSimClient() = default;

void ArenaMPSimClient::Inject(Container& services)
{
    _battle = &services.Get<QvSim::Battle>();
    _network = &services.Get<NetworkManager>();
    _battleState = &services.Get<IReadOnlyArenaObservables>();
    _teams = &services.Get<ArenaTeamManager>();
    MPGameSession* session = services.Get<MPGameSessionManager>().ActiveSession().Value();
    if (!session)
        throw std::runtime_error("The party has ended before the battle could begin.");
    auto& directory = services.Get<PlayerCommunicatorDirectory>();
    const MPCommunicator* host = directory.HostCommunicator();
    // The host himself may go on at once; another device needs a host communicator that exists and
    // is ready.
    if (!session->IsHost() && !(host && host->IsReady()))
        throw std::runtime_error("The battle has ended before this player came in.");

    const auto makePlayer = [&services](int player, const Network_PlayerLoadout& shown) {
        const ArenaPlayerConfig config = GeneratePlayerConfig(player, shown, services);
        services.Get<ArenaPlayerSpawnHandler>().ExpectNetworkPlayer(player, config);
        return MakePlayerSetup(config, services.Get<Data::QvDataLibrary>());
    };
    // Built before the subscriptions below, whose handlers reach through _match.
    _match = std::make_unique<OnlineBattle>(*_battle, *session, directory, makePlayer);
    _match->OnHostGaveUp
        .Subscribe([this, &services] {
            if (_teams->LocalPlayer.Value()) // else he goes home, and waits for the next match
                services.Get<MPPartyService>().LeaveForsakenParty();
        })
        .AddTo(_ties);
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([this](const UnscheduledLocalCommand& order) { _match->Order(order.Command); })
        .AddTo(_ties);
    _battleState->GameOverOutcome()
        .Subscribe([this](const GameOverOutcome& outcome) {
            if (outcome.LocalGameOverReason == LocalGameOverReasonType::Forfeit)
                _match->Forfeit();
        })
        .AddTo(_ties);
}

Fixed ArenaMPSimClient::FrameStepSeconds() const
{
    return _battle->FrameSeconds();
}

int ArenaMPSimClient::OrdersGiven() const
{
    return _match->OrdersGiven();
}

std::optional<std::int64_t> ArenaMPSimClient::FrameOfOrder(int order) const
{
    return _match->FrameOfOrder(order);
}

void ArenaMPSimClient::Begin(PlayFrame playFrame)
{
    // Handed over before the match begins, so that no frame can come due without it.
    _match->PlayFrame = std::move(playFrame);
    _match->Begin();
    _network->OnNetworkTick
        .Subscribe([this] {
            // Once alone, the ticks are ignored, or frames would be played both here and by
            // UpdateSim.
            if (!_match->IsAlone())
                PlayNextFrame();
        })
        .AddTo(_ties);
}

void ArenaMPSimClient::PlayNextFrame()
{
    if (_battleState->IsGameOver().Value())
        return;
    _match->Tick();
    // Taken from the battle and not counted here, so that it stays right however many frames the
    // tick has played.
    _currentFrame.Set(_battle->Frame);
}

bool ArenaMPSimClient::IsJoining() const
{
    const bool isIn = _teams->LocalPlayer.Value() != nullptr;
    // Without a local player, nobody is left to let him in when the match is alone or over, so
    // waiting on would never end.
    if (!isIn && (_match->IsAlone() || _battleState->IsGameOver().Value()))
        throw std::runtime_error("The battle has ended before this player came in.");
    return !isIn || _match->IsCatchingUp();
}

void ArenaMPSimClient::UpdateSim(float realSeconds)
{
    if (!_match->IsAlone())
        return;
    const float step = FrameStepSeconds().ToFloat();
    // At most one step is added, so less than a step remains after a frame and a long pause is not
    // made up for. With a step of 0.1 s, a picture that took 0.35 s adds 0.1.
    _elapsedTime += std::min(realSeconds, step);
    if (_elapsedTime < step)
        return;
    _elapsedTime -= step;
    PlayNextFrame();
}
