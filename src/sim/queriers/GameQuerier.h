#pragma once
#include "sim/queriers/BaseQuerier.h"
#include "sim/queriers/ResourceQuerier.h"
#include "sim/queriers/TeamQuerier.h"

#include <memory>

namespace QvSim
{

class UnitAgentQuerier;

// Where the battle is asked about itself. Nothing here changes it. Who asks about slugs includes their querier, too: so
// the others aren't compiled again when slugs change.
class GameQuerier
{
public:
    explicit GameQuerier(SimWorld& world);
    ~GameQuerier();

    const TeamQuerier Teams;
    const BaseQuerier Bases;
    const ResourceQuerier Resources;

private:
    const std::unique_ptr<UnitAgentQuerier> _units;

public:
    UnitAgentQuerier& Units;
};

} // namespace QvSim
