#include "sim/managers/WaypointManager.h"

#include "base/Log.h"

namespace QvSim
{

void WaypointManager::Spawn(FixedVector2 position, const std::string& positionId)
{
    CacheNewWaypoint(positionId, _places.emplace_back(position, positionId));
}

void WaypointManager::CacheNewWaypoint(const std::string& positionId, const BaseEntity& entity)
{
    if (positionId.empty())
        return;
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
