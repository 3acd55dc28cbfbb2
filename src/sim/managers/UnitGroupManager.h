#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/UnitGroup.h"

namespace QvSim
{

class SimWorld;

class UnitGroupManager
{
public:
    explicit UnitGroupManager(SimWorld& world);

    EntityTable<UnitGroup>& Table;

    // None when 64 groups are under way. A command asks before it changes anything else.
    UnitGroup* TrySpawnGroup(SimPlayer& owner);

private:
    SimWorld& _world;
};

} // namespace QvSim
