#pragma once
#include "arena/teams/ArenaPlayer.h"
#include "encounters/ArenaPlayerConfig.h"
#include "engine/container/Injectable.h"
#include "reactive/ReactiveProperty.h"

#include <memory>
#include <span>
#include <vector>

namespace Data
{
struct QvDataLibrary;
}
namespace QvSim
{
class SimTeam;
class SimWorld;
} // namespace QvSim
struct ArenaConfig;

// The register of the battle's teams and players: brings them in from the request, and knows their colours.
// Nobody leaves before the scene ends.
class ArenaTeamManager final : public Injectable
{
public:
    void Inject(Container& services) override;

    // --- Coming in. Numbers that are taken, and teams that are not there, throw.
    void AddTeam(const ArenaTeamConfig& config);
    QvSim::PlayerNumber IntroducePlayerToGame(const ArenaPlayerConfig& config);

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

    // --- Control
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
    QvSim::PlayerNumber ReserveNumber(const ArenaPlayerConfig& config);
    QvSim::EncounterSetup::PlayerSetup MakeSetup(const ArenaPlayerConfig& config, QvSim::PlayerNumber number) const;

    const ArenaConfig* _arenaConfig = nullptr;
    const Data::QvDataLibrary* _dataLibrary = nullptr;
    QvSim::SimWorld* _world = nullptr;
    std::vector<ActiveTeam> _teams;
    std::vector<ActivePlayer> _players;
    std::vector<ArenaPlayer*> _activePlayers;
};
