#include "sim/queriers/GameQuerier.h"

#include "sim/queriers/UnitAgentQuerier.h"

namespace QvSim
{

GameQuerier::GameQuerier(SimWorld& world)
    : Teams(world),
      Bases(world, Teams),
      Resources(world, Teams),
      _units(std::make_unique<UnitAgentQuerier>(world, Teams)),
      Units(*_units)
{
}

GameQuerier::~GameQuerier() = default;

} // namespace QvSim
