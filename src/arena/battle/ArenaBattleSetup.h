#pragma once
#include "engine/container/Injectable.h"

class Container;

// Turns the request for a battle into a world that is ready for its first frame, and shows what stands there.
class ArenaBattleSetup final : public Injectable
{
public:
    void Inject(Container& services) override { _services = &services; }

    void AssembleWorld(); // throws when map and request don't fit together
    void SpawnOpeningViews();

private:
    Container* _services = nullptr;
};
