#pragma once
#include "engine/container/Injectable.h"

class Container;

// Shows what stands in a battle before its first frame.
class ArenaBattleSetup final : public Injectable
{
public:
    void Inject(Container& services) override { _services = &services; }

    void IntroduceTeamsAndPlayers(); // throws when battle and request don't fit together
    void SpawnOpeningViews();
    void SpawnSiteViews(); // of all that have none yet

private:
    Container* _services = nullptr;
};
