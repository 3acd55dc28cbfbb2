#pragma once
#include "sim/queriers/BaseQuerier.h"
#include "sim/queriers/ResourceQuerier.h"
#include "sim/queriers/TeamQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"

namespace QvSim
{

// Where the battle is asked about itself. Nothing here changes it.
class GameQuerier
{
public:
    explicit GameQuerier(SimWorld& world);

    const TeamQuerier Teams;
    const BaseQuerier Bases;
    const ResourceQuerier Resources;
    UnitAgentQuerier Units;
};

} // namespace QvSim
