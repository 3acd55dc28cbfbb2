#pragma once
#include "encounters/ArenaPlayerConfig.h"
#include "engine/container/Injectable.h"

#include <map>

class ArenaTeamManager;
class Container;
namespace Data
{
struct QvDataLibrary;
}
namespace QvSim
{
class Battle;
class SimWorld;
struct NetworkPlayerSpawnedEvent;
} // namespace QvSim

// Introduces the battle's players to whatever shows them: those who are there from the start, and those who come in by
// network.
class ArenaPlayerSpawnHandler final : public Injectable
{
public:
    void Inject(Container& services) override;
    void IntroduceInitialPlayers(const std::vector<ArenaPlayerConfig>& configs);

    // What somebody brings who may come in: to be said before the frame of his order. The first word counts.
    void ExpectNetworkPlayer(int networkPlayerNumber, const ArenaPlayerConfig& config);
    void IntroduceNetworkPlayer(const QvSim::NetworkPlayerSpawnedEvent& event);

private:
    ArenaTeamManager* _teams = nullptr;
    QvSim::SimWorld* _world = nullptr;
    QvSim::Battle* _battle = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    std::map<int, ArenaPlayerConfig> _expected;
};
