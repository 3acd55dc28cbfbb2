#include "party/match/MPArenaConfig.h"

#include "encounters/CampaignBattle.h"
#include "engine/container/Container.h"
#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"

std::optional<ArenaConfig> GenerateMPArenaConfig(Container& services) // 'match' writes this
{
    const MPCommunicator* host = services.Get<PlayerCommunicatorDirectory>().HostCommunicator();
    if (!host)
        return {};
    return MakeCampaignBattle(host->LevelId.Value().Text(), services);
}
