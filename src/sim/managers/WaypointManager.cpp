#include "sim/managers/WaypointManager.h"

#include "base/Log.h"
#include "sim/entities/BaseEntity.h"

namespace QvSim
{

void WaypointManager::CacheNewWaypoint(const std::string& positionId, const BaseEntity& entity)
{
    if (!_waypoints.try_emplace(positionId, &entity).second)
        Log::Warning("IWaypointEntity for " + positionId + " at (" + entity.Position.X.ToString() + ", " +
                     entity.Position.Y.ToString() + ") already exists");
}

std::optional<FixedVector2> WaypointManager::TryGetPositionForId(std::string_view positionId) const
{
    const auto place = _waypoints.find(positionId);
    return place == _waypoints.end() ? std::nullopt : std::optional(place->second->Position);
}

} // namespace QvSim
