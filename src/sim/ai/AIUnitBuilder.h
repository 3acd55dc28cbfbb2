#pragma once
#include "base/FixedVector2.h"
#include "sim/entities/EntityRef.h"

#include <optional>
#include <string>

namespace QvSim
{

class AISurveyor;
class SimPlayer;
class SimWorld;
struct WaypointTargetData;

// Orders slugs for a computer opponent: builds their towers, trains them and sends them out.
class AIUnitBuilder
{
public:
    AIUnitBuilder(SimPlayer& player, const SimWorld& world, const AISurveyor& surveyor)
        : _player(player), _world(world), _surveyor(surveyor)
    {
    }

    // Each is false, and orders nothing, when it can't be done now.
    bool TrySpawnUnits(EntityRef capturable);
    bool TrySpawnUnits(std::optional<FixedVector2> waypoint = {}); // without one, to the closest enemy nexus
    bool TrySpawnSpecialUnit(const std::string& slugId, std::optional<FixedVector2> waypoint);
    bool TryTrainSlug(); // the dearest that the player can pay, rather where nobody is in training
    // On the free slot nearest to the nexus. The kinds of the loadout take turns: `nextSlug` counts them for the
    // caller.
    bool TryBuildTower(int& nextSlug);

private:
    void SpawnUnits(const WaypointTargetData& target);
    std::optional<WaypointTargetData> TargetAt(std::optional<FixedVector2> waypoint) const;

    SimPlayer& _player;
    const SimWorld& _world;
    const AISurveyor& _surveyor;
};

} // namespace QvSim
