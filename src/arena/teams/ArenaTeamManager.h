#pragma once
#include "arena/teams/ArenaPlayer.h"
#include "encounters/ArenaPlayerConfig.h"
#include "engine/container/Injectable.h"
#include "look/teams/TeamColor.h"
#include "reactive/ReactiveProperty.h"

#include <memory>
#include <span>
#include <vector>

namespace QvSim
{
class SimTeam;
class SimWorld;
} // namespace QvSim
struct ArenaConfig;

// All teams and players of the battle as this device shows them, with their colours. Nobody leaves before the scene
// ends.
class ArenaTeamManager final : public Injectable
{
public:
    void Inject(Container& services) override;

    // --- Coming in, once the battle has them
    void AddTeam(const ArenaTeamConfig& config); // throws for one that is not there, or was added already
    void IntroducePlayer(QvSim::SimPlayer& player, const ArenaPlayerConfig& config);

    // --- Players, in the order in which they came in
    ReactiveProperty<ArenaPlayer*> LocalPlayer; // none until it has come in
    const std::vector<ArenaPlayer*>& ActiveArenaPlayers() const { return _activePlayers; }
    ArenaPlayer* GetArenaPlayer(QvSim::PlayerNumber number) const;
    const ArenaPlayerConfig* GetArenaPlayerConfig(QvSim::PlayerNumber number) const;
    const ArenaPlayerConfig* LocalPlayerConfig() const; // known from the request on
    bool IsLocalPlayer(const QvSim::SimPlayer* player) const;

    // --- Teams
    QvSim::SimTeam* LocalPlayerTeam() const; // of the home team's first player
    QvSim::SimTeam* GetSimTeam(QvSim::TeamNumber number) const;
    const ArenaTeamConfig* GetArenaTeamConfig(QvSim::TeamNumber number) const;
    QvSim::SimPlayer* TryGetFirstPlayer(QvSim::TeamNumber team) const;
    QvSim::SimTeam* GetFirstEnemySimTeam(QvSim::TeamNumber team) const;

    // --- Control, changed by a developer's hand
    void TurnPlayerIntoAI(QvSim::PlayerNumber number, const QvSim::EncounterSetup::AISetup& setup);
    void TurnAIIntoPlayer(QvSim::PlayerNumber number);

private:
    struct ActiveTeam {
        QvSim::SimTeam* Team;
        ArenaTeamConfig Config;
    };
    struct ActivePlayer {
        std::unique_ptr<ArenaPlayer> Player;
        ArenaPlayerConfig Config;
    };
    const ActiveTeam* Find(QvSim::TeamNumber number) const;
    const ActivePlayer* Find(QvSim::PlayerNumber number) const;

    const ArenaConfig* _arenaConfig = nullptr;
    QvSim::SimWorld* _world = nullptr;
    std::vector<ActiveTeam> _teams;
    std::vector<ActivePlayer> _players;
    std::vector<ArenaPlayer*> _activePlayers;
};
