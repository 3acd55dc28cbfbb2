#include "shell/scenes/AppScene.h"

#include "base/Files.h"
#include "base/Preferences.h"
#include "data/QvDataLibrary.h"
#include "data/loading/LoadingProgressTracker.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/sound/AudioMixerManager.h"
#include "engine/sound/SoundSwitches.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/assets/MenuAssetLibrary.h"
#include "look/developer/DevMode.h"
#include "look/developer/FPSCounter.h"
#include "party/OnlineSessionInstaller.h"
#include "profile/saves/LocalSaveManager.h"
#include "profile/saves/PlayerFolderLock.h"
#include "reactive/FrameWaits.h"
#include "shell/developer/DebugLaunchOptions.h"
#include "shell/loading/LoadingOverlayManager.h"
#include "shell/loading/UILoadingOverlay.h"
#include "shell/scenes/PlayerNotices.h"
#include "shell/scenes/SceneManager.h"
#include "shell/start/LaunchOptions.h"
#include "shell/start/SceneApp.h"

namespace
{
void BindLoading(Container& app, SceneObject& object, UILoadingOverlay& overlay)
{
    auto& manager = object.Add<LoadingOverlayManager>();
    manager.Overlay = &overlay;
    app.Bind<LoadingOverlayManager, ILoadingOverlay>().Instance(manager);
    app.Bind<ReactiveProperty<float>, ReadOnlyReactiveProperty<float>>("loading_progress").Value();
    app.Bind<LoadingProgressTracker>().Value(app.Get<ReactiveProperty<float>>("loading_progress"));
    app.Bind<Data::QvDataLibrary>().Value();
    app.Bind<SceneManager, ISceneManager>().Instance(object.Add<SceneManager>());
}

void BindAssets(Container& app)
{
    auto& assets = app.Get<Assets>();
    app.Bind<GameAssetsScriptable>().Value(assets);
    app.Bind<GameAssetLibrary>().Value(assets);
    app.Bind<MenuAssetLibrary>().Value(assets);
    app.Bind<ArenaAssetLibrary>().Value(assets);
}

// Saves of development lie apart from the one that players have.
std::string SaveFolderOf(const IOnlineEnvironmentProvider& online)
{
    return online.Environment() == EnvironmentEndpointType::Production ? "" : online.EnvironmentAbbrev().value_or("");
}

// What is kept for the player on this device. All of it is read when it is first asked for: only then can the player be
// told that another game holds the folder.
void BindPlayerFolder(Container& app)
{
    app.Bind<PlayerFolderLock>().From(
        [](Container&) { return std::make_unique<PlayerFolderLock>(Files::PlayerFolder()); });
    app.Bind<Preferences>().From([](Container& services) {
        services.Get<PlayerFolderLock>();
        return std::make_unique<Preferences>(Files::PlayerFolder() + "/preferences.json");
    });
    app.Bind<SoundSwitches>().From([](Container& services) {
        return std::make_unique<SoundSwitches>(services.Get<AudioMixerManager>(), services.Get<Preferences>());
    });
    app.Bind<LocalSaveManager>().From([](Container& services) {
        services.Get<PlayerFolderLock>();
        return std::make_unique<LocalSaveManager>(services.Get<FrameWaits>(),
                                                  SaveFolderOf(services.Get<IOnlineEnvironmentProvider>()));
    });
}

void BindOnlineEnvironment(Container& app)
{
    const auto* chosen = app.Find<const DebugLaunchOptions>();
    app.Bind<OnlineEnvironmentEndpoint, IOnlineEnvironmentProvider>().Value(
        chosen ? chosen->OnlineEndpoint : EnvironmentEndpointType::Production);
}

void BindDeveloperTools(Scene& scene)
{
    Container& app = scene.Services();
    app.Bind<ReactiveProperty<DevModeState>, ReadOnlyReactiveProperty<DevModeState>>().Value(DevModeState{true});
    FPSCounter& counter = AddFPSCounter(scene);
    counter.Object().Parent()->Add<DebugUIComponent>();
    app.Bind<FPSCounter>().Instance(counter);
}
} // namespace

// In this order: each may use what stands before it. A room of the game that serves all scenes joins here.
void BuildAppScene(Scene& scene)
{
    Container& app = scene.Services();
    UILoadingOverlay& overlay = AddUILoadingOverlay(scene);
    SceneObject& object = scene.AddObject("App");
    BindLoading(app, object, overlay);
    BindAssets(app);
    BindPlayerFolder(app);
    BindOnlineEnvironment(app);
    InstallOnlineSession(app);
    app.Bind<PlayerNotices>().Instance(object.Add<PlayerNotices>());
    if (app.Get<const LaunchOptions>().IsForDevelopers)
        BindDeveloperTools(scene);
    app.Bind<SceneApp>().Instance(object.Add<SceneApp>());
}
