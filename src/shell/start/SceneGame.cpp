/*
 * Picks where a player goes once loading is over, and takes him there. Inject gathers the
 * services; GoToFirstDestination then prepares the profile and tries the destinations in a fixed
 * order: update scene, map editor, a level named at launch, first battle, home menu. The first
 * that applies wins, and the caller gets its task. Only the first battle has waits of its own
 * before it, for the title and for the consent.
 */
#include "shell/start/SceneGame.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Preferences.h"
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
#include "ways/CampaignBattle.h"

namespace
{
constexpr double LeastMillisecondsOfTitle = 700;
} // namespace

void SceneGame::Inject(Container& services)
{
    _services = &services;
    _profile = &services.Get<ProfileInterface>();
    _scenes = &services.Get<ISceneManager>();
    _version = &services.Get<ClientVersionValidator>();
    _launchOptions = &services.Get<const LaunchOptions>();
    _player = &services.Get<ILocalProfile>();
    _clock = &services.Get<Clock>();
    _frames = &services.Get<FrameWaits>();
    _preferences = &services.Get<Preferences>();
    _openScenes = &services.Get<Scenes>();
    _installs = &services.Get<AppsFlyerServiceHandler>();
    _firstLaunch = &services.Get<FirstLaunchController>();
    _debugOptions = services.Find<const DebugLaunchOptions>();
}

Task<> SceneGame::GoToFirstDestination()
{
    // Both calls come before the choice, so they also happen when the update scene or the editor
    // follows.
    _profile->SetupProfile();
    _profile->SaveFirstLoadout();
    if (!_version->IsVersionValid())
        return _scenes->LoadUpdateScene();
    if (_launchOptions->OpensEditor)
        return _scenes->LoadMapEditor();
    const std::string& levelId = _launchOptions->LevelId;
    if (!levelId.empty())
        return PlayCampaignLevel(levelId, *_services);
    // A developer wants the tools in the menu, unless he asked to begin like a new player.
    const bool wantsMenu =
        _debugOptions && _debugOptions->ProfileInitializeMethod == SaveProfileInitializeMethod::UseExisting;
    // With no node completed and no debug options the first battle follows; with UseExisting the
    // same player gets the menu.
    if (_player->CompletedNodeIds().empty() && !wantsMenu) {
        Log::Information("FirstLaunch");
        return PlayFirstBattle();
    }
    return _scenes->LoadHomeMenu(MainMenuTab::Cavern);
}

// Whoever sees the game for the first time is to see its title, too. Nothing is reported before they were asked.
Task<> SceneGame::PlayFirstBattle()
{
    // The clock counts seconds: at 0.45 s, 450 ms have passed and 250 are left to wait.
    const double passed = _clock->RealTime() * 1000;
    co_await _frames->Delay(LeastMillisecondsOfTitle - passed, DelayClock::Real);
    if (!_preferences->Has(UIAnalyticsConsent::MayCollect)) {
        co_await AddAnalyticsConsent(*_openScenes->Find("SceneGame")).CompletionTask();
        _installs->Begin();
    }

    // When no battle can be made, the player still arrives somewhere: in the menu.
    std::optional<ArenaConfig> battle = _firstLaunch->TryCreateArenaConfig();
    if (battle)
        co_await EnterCampaignBattle(std::move(*battle), FirstLaunchController::FirstLevelId, *_services);
    else
        co_await _scenes->LoadHomeMenu(MainMenuTab::Cavern);
}
