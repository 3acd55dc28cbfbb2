#include "spare/sim/EnergyGenerationSystem.h"

#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void EnergyGenerationSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    if (!_timerGiveEnergy.Tick(deltaSeconds))
        return;
    for (const auto& player : World.Players->AllPlayers())
        player->ReceiveEnergy(5);
}

} // namespace QvSim
