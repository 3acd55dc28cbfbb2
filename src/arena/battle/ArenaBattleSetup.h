#pragma once
#include "engine/container/Injectable.h"

struct ArenaConfig;
class ArenaObjectManager;
class ArenaPlayerSpawnHandler;
class ArenaTeamManager;
class Container;
namespace QvSim
{
class SimWorld;
}

// Shows what stands in a battle before its first frame.
class ArenaBattleSetup final : public Injectable
{
public:
    void Inject(Container& services) override;

    void IntroduceTeamsAndPlayers(); // throws when battle and request don't fit together
    void SpawnOpeningViews();
    void SpawnSiteViews(); // of all that have none yet

private:
    const ArenaConfig* _request = nullptr;
    QvSim::SimWorld* _world = nullptr;
    ArenaObjectManager* _views = nullptr;
    ArenaTeamManager* _teams = nullptr;
    ArenaPlayerSpawnHandler* _newPlayers = nullptr;
};
