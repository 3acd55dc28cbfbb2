#include "shell/start/SceneGame.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Preferences.h"
#include "encounters/CampaignBattle.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "engine/scene/Scenes.h"
#include "menus/start/FirstLaunchController.h"
#include "menus/start/UIAnalyticsConsent.h"
#include "profile/ProfileInterface.h"
#include "reactive/FrameWaits.h"
#include "shell/analytics/AppsFlyerServiceHandler.h"
#include "shell/developer/DebugLaunchOptions.h"
#include "shell/start/ClientVersionValidator.h"
#include "shell/start/LaunchOptions.h"

namespace
{
constexpr double LeastMillisecondsOfTitle = 700;
} // namespace

Task<> SceneGame::GoToFirstDestination()
{
    auto& profile = _services->Get<ProfileInterface>();
    profile.SetupProfile();
    profile.SaveFirstLoadout();
    auto& scenes = _services->Get<ISceneManager>();
    if (!_services->Get<ClientVersionValidator>().IsVersionValid())
        return scenes.LoadUpdateScene();
    if (_services->Get<const LaunchOptions>().OpensEditor)
        return scenes.LoadMapEditor();
    const std::string& levelId = _services->Get<const LaunchOptions>().LevelId;
    if (!levelId.empty())
        return PlayCampaignLevel(levelId, *_services);
    // A developer wants the tools in the menu, unless he asked to begin like a new player.
    const auto* chosen = _services->Find<const DebugLaunchOptions>();
    const bool wantsMenu = chosen && chosen->ProfileInitializeMethod == SaveProfileInitializeMethod::UseExisting;
    if (_services->Get<ILocalProfile>().CompletedNodeIds().empty() && !wantsMenu) {
        Log::Information("FirstLaunch");
        return PlayFirstBattle();
    }
    return scenes.LoadHomeMenu(MainMenuTab::Cavern);
}

// Whoever sees the game for the first time is to see its title, too. Nothing is reported before they were asked.
Task<> SceneGame::PlayFirstBattle()
{
    const double passed = _services->Get<Clock>().RealTime() * 1000;
    co_await _services->Get<FrameWaits>().Delay(LeastMillisecondsOfTitle - passed, DelayClock::Real);
    if (!_services->Get<Preferences>().Has(UIAnalyticsConsent::MayCollect)) {
        co_await AddAnalyticsConsent(*_services->Get<Scenes>().Find("SceneGame")).CompletionTask();
        _services->Get<AppsFlyerServiceHandler>().Begin();
    }

    std::optional<ArenaConfig> battle = _services->Get<FirstLaunchController>().TryCreateArenaConfig();
    if (battle)
        co_await EnterCampaignBattle(std::move(*battle), FirstLaunchController::FirstLevelId, *_services);
    else
        co_await _services->Get<ISceneManager>().LoadHomeMenu(MainMenuTab::Cavern);
}
