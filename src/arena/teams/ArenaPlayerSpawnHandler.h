#pragma once
#include "engine/container/Injectable.h"

#include <vector>

class ArenaTeamManager;
struct ArenaPlayerConfig;

// Brings players into the battle. Those who come and go by network will be served here too.
class ArenaPlayerSpawnHandler final : public Injectable
{
public:
    void Inject(Container& services) override;
    void IntroduceInitialPlayers(const std::vector<ArenaPlayerConfig>& configs);

private:
    ArenaTeamManager* _arenaTeamManager = nullptr;
};
