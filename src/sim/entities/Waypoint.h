#pragma once
#include "sim/entities/BaseEntity.h"

#include <string>
#include <utility>

namespace QvSim
{

// A named position of the map. It lives in no table and never ends.
class Waypoint final : public BaseEntity
{
public:
    Waypoint(FixedVector2 position, std::string positionId) : PositionId(std::move(positionId)) { Position = position; }

    const std::string PositionId;
};

} // namespace QvSim
