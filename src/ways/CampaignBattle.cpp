#include "ways/CampaignBattle.h"

#include "base/Text.h"
#include "data/QvDataLibrary.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "encounters/CampaignProgress.h"
#include "encounters/IEncounterAnalytics.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "schema/design_generated.h"
#include "ways/CountFor.h"

ArenaConfig MakeCampaignBattle(const std::string& levelId, Container& services)
{
    const auto& library = services.Get<Data::QvDataLibrary>();
    const Data::Record<Data::LevelSetupData> level = library.Levels.TryGet(levelId);
    if (!level)
        throw std::runtime_error(Format("There is no level '{0}'", levelId));
    ArenaConfig battle =
        services.Get<ArenaEncounterGenerationService>().GenerateArenaConfig(services.Get<ILocalProfile>(), *level);
    if (const auto island = FindIsland(levelId, library)) // those for developers lie on none
        CountFor(level, island, battle);
    return battle;
}

Task<> PlayCampaignLevel(std::string levelId, Container& services)
{
    return EnterCampaignBattle(MakeCampaignBattle(levelId, services), levelId, services);
}

Task<> EnterCampaignBattle(ArenaConfig battle, const std::string& levelId, Container& services)
{
    auto& analytics = services.Get<IEncounterAnalytics>();
    analytics.SetEncounterInfo(battle);
    analytics.ReportLevelState(EncounterState::Start, *services.Get<Data::QvDataLibrary>().Levels.TryGet(levelId));
    return services.Get<ISceneManager>().LoadArena(std::move(battle));
}
