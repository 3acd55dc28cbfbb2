#pragma once
#include "base/FixedVector2.h"
#include "sim/kinds/AbilityActions.h"

namespace QvSim
{

class SimPlayer;
class SimWorld;

// Does what Gorvald abilities do at once, beside the dispensers they may drop.
class AbilityActionExecutor
{
public:
    explicit AbilityActionExecutor(SimWorld& world) : _world(world) {}

    void Execute(SimPlayer& player, const AbilityAction& action, FixedVector2 position);

private:
    void Despawn(SimPlayer& player, const AA_DespawnDI& action, FixedVector2 position);
    void RemoteSpawn(SimPlayer& player, FixedVector2 position);

    SimWorld& _world;
};

} // namespace QvSim
