#pragma once
#include "sim/entities/Waypoint.h"

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string_view>

namespace QvSim
{

// The named places of a map: slots, geysers and waypoints, found by the id that the map gives them. The first under an
// id keeps it.
class WaypointManager
{
public:
    void Spawn(FixedVector2 position, const std::string& positionId);
    void CacheNewWaypoint(const std::string& positionId, const BaseEntity& entity); // an empty id names nothing
    std::optional<FixedVector2> TryGetPositionForId(std::string_view positionId) const;

private:
    std::deque<Waypoint> _places; // that are nothing but a place
    std::map<std::string, const BaseEntity*, std::less<>> _waypoints;
};

} // namespace QvSim
