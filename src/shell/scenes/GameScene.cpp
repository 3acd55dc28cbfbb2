#include "shell/scenes/GameScene.h"

#include "base/Files.h"
#include "base/Preferences.h"
#include "data/QvDataLibrary.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "engine/scene/Scene.h"
#include "hub/CavernHub.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/tooltips/UITooltip.h"
#include "menus/start/FirstLaunchController.h"
#include "party/OnlineSessionInstaller.h"
#include "party/account/LocalSavePlayerInfoService.h"
#include "profile/ProfileInterface.h"
#include "profile/TooltipPersistenceManager.h"
#include "profile/saves/LocalSaveManager.h"
#include "profile/saves/LocalTempSave.h"
#include "reactive/FrameWaits.h"
#include "shell/analytics/AppsFlyerServiceHandler.h"
#include "shell/analytics/CustomAnalyticsManager.h"
#include "shell/analytics/FileAnalyticsSink.h"
#include "shell/encounters/BattleExit.h"
#include "shell/start/ClientVersionValidator.h"
#include "shell/start/SceneGame.h"
#include "shell/stories/StoryEngineService.h"
#include "shell/stories/StoryEngineStoryNodePlayer.h"

namespace
{
void BindPlayer(Container& game)
{
    auto& save = game.Get<LocalSaveManager>();
    const auto& library = game.Get<Data::QvDataLibrary>();
    game.Bind<LocalTempSave>().Value(game.Get<Preferences>());
    game.Bind<ItemInstanceFactory>().Value(library);
    game.Bind<LocalProfile>().Value(save.Data());
    game.Bind<LocalSavePlayerInfoService, IReadOnlyOnlinePlayerInfo>().Value(save);
    game.Bind<LocalInventory>().Instance(game.Get<LocalProfile>().Inventory);
}

void BindAnalytics(Container& game)
{
    game.Bind<FileAnalyticsSink, IAnalyticsSink>().Value(game.Get<Preferences>(),
                                                         Files::PlayerFolder() + "/analytics.txt");
    game.Bind<CustomAnalyticsManager, IEncounterAnalytics, IProfileAnalytics, IMenuAnalytics>().Value(
        game.Get<IAnalyticsSink>(), game.Get<LocalProfile>());
    game.Bind<AppsFlyerServiceHandler>().Eager();
}

void BindProfile(Container& game)
{
    auto& save = game.Get<LocalSaveManager>();
    game.Bind<ProfileInterface>().Value(game.Get<LocalProfile>(), save, game.Get<Data::QvDataLibrary>(),
                                        game.Get<IProfileAnalytics>(), game.Get<FrameWaits>());
    game.Bind<TooltipPersistenceManager>().Value(save, game.Get<ProfileInterface>());
    auto& tooltips = game.Get<TooltipPersistenceManager>();
    game.Bind<TooltipMemory>().Value(
        TooltipMemory{[&tooltips](const std::string& id) { return tooltips.ShouldShowTooltip(id); },
                      [&tooltips](const std::string& id) { tooltips.SetNoShow(id); }});
}

void BindStories(Scene& scene)
{
    scene.Services().Bind<StoryEngineService, IStoryScriptService>().Instance(AddStoryEngine(scene));
    scene.Services().Bind<StoryEngineStoryNodePlayer, IStoryNodePlayer>();
}

void BindEncounters(Container& game)
{
    game.Bind<ArenaEncounterGenerationService>().Value(game.Get<Data::QvDataLibrary>(),
                                                       game.Get<GameAssetsScriptable>().TeamColors.AsFunction());
    game.Bind<BattleExit, IBattleExit>();
}
} // namespace

// In this order: each may use what stands before it. A room that menus and battles share joins here, with a function of
// its own: BindShop(game).
void BuildGameScene(Scene& scene)
{
    Container& game = scene.Services();
    BindPlayer(game);
    BindAnalytics(game);
    BindProfile(game);
    BindStories(scene);
    BindEncounters(game);
    InstallParty(game);
    BindCavernHub(game);
    game.Bind<ContentGameClientConfig>().Value();
    game.Bind<ClientVersionValidator>().Value(game.Get<ContentGameClientConfig>());
    game.Bind<FirstLaunchController>();
    game.Bind<SceneGame>();
}
