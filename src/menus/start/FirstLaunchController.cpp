#include "menus/start/FirstLaunchController.h"

#include "base/Log.h"
#include "data/QvDataLibrary.h"
#include "engine/container/Container.h"
#include "profile/ProfileInterface.h"
#include "schema/design_generated.h"
#include "ways/CampaignBattle.h"

void FirstLaunchController::Inject(Container& services)
{
    _services = &services;
    _library = &services.Get<Data::QvDataLibrary>();
    _profile = &services.Get<ProfileInterface>();
}

std::optional<ArenaConfig> FirstLaunchController::TryCreateArenaConfig()
{
    _profile->SaveFirstLoadout();
    if (!_library->Islands.TryGet(FirstIslandId)) {
        Log::Error(std::string("First Launch Island Id not found: ") + FirstIslandId);
        return {};
    }
    const auto level = _library->Levels.TryGet(FirstLevelId);
    if (!level) {
        Log::Error(std::string("First Launch Level Id not found: ") + FirstLevelId);
        return {};
    }
    const std::string opponent = Data::Text(level->AiLoadoutId());
    if (!_library->LoadoutRecipes.TryGet(opponent)) {
        Log::Error("First Launch AI Loadout recipe Id not found: " + opponent);
        return {};
    }
    return MakeCampaignBattle(FirstLevelId, *_services);
}
