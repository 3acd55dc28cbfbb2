#include "sim/systems/AIUpdateSystem.h"

#include "sim/ai/ISimAI.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void AIUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    for (const auto& player : World.Players->AllPlayers())
        if (player->AI)
            player->AI->Update(deltaSeconds);
}

} // namespace QvSim
