#include "sim/queriers/GameQuerier.h"

namespace QvSim
{

GameQuerier::GameQuerier(SimWorld& world)
    : Teams(world), Bases(world, Teams), Resources(world, Teams), Units(world, Teams)
{
}

} // namespace QvSim
