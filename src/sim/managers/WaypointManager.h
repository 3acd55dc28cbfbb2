#pragma once
#include "base/FixedVector2.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace QvSim
{

class BaseEntity;
class SimWorld;

// The named places of a map: slots, geysers and waypoints, found by the id that the map gives them.
class WaypointManager
{
public:
    explicit WaypointManager(SimWorld&) {}

    void CacheNewWaypoint(const std::string& positionId, const BaseEntity& entity); // the first under an id stays
    std::optional<FixedVector2> TryGetPositionForId(std::string_view positionId) const;

private:
    std::map<std::string, const BaseEntity*, std::less<>> _waypoints;
};

} // namespace QvSim
