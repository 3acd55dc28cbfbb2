#include "sim/world/SimWorld.h"

#include "sim/components/AbilityActionExecutor.h"
#include "sim/players/NetworkPlayers.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/GameQuerier.h"

namespace QvSim
{

SimWorld::SimWorld(const Data::QvDataLibrary& data, const MapData& map)
    : Map(map),
      Data(data),
      Players(std::make_unique<PlayerList>()),
      Managers(*this),
      Querier(std::make_unique<GameQuerier>(*this)),
      ActionExecutor(std::make_unique<AbilityActionExecutor>(*this))
{
}

SimWorld::~SimWorld() = default;

} // namespace QvSim
