#include "shell/start/SceneApp.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Preferences.h"
#include "base/Text.h"
#include "data/FBDataLoader.h"
#include "data/QvDataLibrary.h"
#include "data/loading/LoadingProgressTracker.h"
#include "engine/container/Container.h"
#include "engine/loop/FrameStreams.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundSwitches.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetLibrary.h"
#include "look/assets/MenuAssetLibrary.h"
#include "party/account/GamingServicesInitializer.h"
#include "profile/saves/LocalSaveManager.h"
#include "profile/saves/LocalTempSave.h"
#include "shell/developer/DebugLaunchOptions.h"
#include "shell/loading/LoadingOverlayManager.h"
#include "shell/scenes/PlayerNotices.h"
#include "shell/start/EngineAssetSource.h"
#include "shell/start/SceneGame.h"

namespace
{
Task<> SignIn(GamingServicesInitializer& online)
{
    co_await online.Initialize();
    co_await online.SignIn();
}
} // namespace

void SceneApp::Inject(Container& services)
{
    _services = &services;
    _clock = &services.Get<Clock>();
    _scenes = &services.Get<Scenes>();
    _progress = &services.Get<LoadingProgressTracker>();
    _overlay = &services.Get<LoadingOverlayManager>();
    _chosen = services.Find<const DebugLaunchOptions>();
}

void SceneApp::Start()
{
    StartUp().Forget();
}

void SceneApp::Update()
{
    _progress->Update();
}

Task<> SceneApp::StartUp()
{
    const Task<> loading = Load();
    if (co_await Outcome(loading) == TaskStatus::Completed) {
        Log::Information(Format("Started in {0} seconds", _clock->RealTime()));
        _arrival.TryComplete();
        co_return;
    }
    if (loading.Status() == TaskStatus::Cancelled) // the game was closed meanwhile
        co_return;
    _overlay->ShowProblem("The game can't start.", loading.Error());
    _arrival.TryFail(loading.Error());
    co_await loading; // into the log
}

// Throws when another game holds it.
void SceneApp::OpenPlayerFolder()
{
    auto& preferences = _services->Get<Preferences>();
    _services->Get<FrameStreams>().Ended.Subscribe([&preferences] { preferences.Save(); }).AddTo(*this); // if changed
    _services->Get<SoundSwitches>(); // follow them from now on

    auto& save = _services->Get<LocalSaveManager>();
    auto& notices = _services->Get<PlayerNotices>();
    save.Notice
        .Subscribe([&](const std::string& words) {
            if (words.empty())
                return;
            notices.Tell(words);
            save.Notice.Set("");
        })
        .AddTo(*this);
    if (_clock->IsStepped())
        save.SaveAtOnce();
    save.LoadOrCreate();
    if (_chosen && _chosen->ProfileInitializeMethod == SaveProfileInitializeMethod::CreateNew) {
        Log::Warning("Overwriting existing save, if present.");
        LocalTempSave(preferences).Clear();
        save.TryCreate().Forget();
    }
}

Task<> SceneApp::LoadRecordsAndPictures()
{
    auto& records = _services->Get<Data::QvDataLibrary>();
    EngineAssetSource files(_services->Get<Assets>());
    co_await Data::FBDataLoader(files).LoadAll(records, _progress);
    co_await _services->Get<GameAssetLibrary>().LoadAll(_progress);
    co_await _services->Get<MenuAssetLibrary>().LoadAll(_progress);
    co_await _services->Get<ArenaAssetLibrary>().LoadAll(records, _progress);
}

Task<> SceneApp::Load()
{
    const CancelToken closed = Token();
    Log::Information(_chosen ? Format("Launching with debug launch options. Env: {0}; Save: {1}",
                                      EnvironmentEndpointNames[int(_chosen->OnlineEndpoint)],
                                      SaveProfileInitializeMethodNames[int(_chosen->ProfileInitializeMethod)])
                             : "Launching release build.");
    _progress->SetupLoadingGroups({{"data", 1.5f}, {"game_assets", 1}, {"menu_assets", 0.75f}, {"arena_assets", 0.5f}});
    _overlay->ShowLoadingOverlay({}, 0.6f);

    OpenPlayerFolder();
    if (!_clock->IsStepped())
        SignIn(_services->Get<GamingServicesInitializer>()).Forget(); // beside the loading: nothing waits for it
    co_await LoadRecordsAndPictures();

    if (_chosen && _chosen->OpensUnitDisplay) {
        co_await Wait(_scenes->LoadOnTop("SceneAppUnitTest"), closed);
        co_return _overlay->HideLoadingOverlay();
    }
    co_await Wait(_scenes->LoadOnTop("SceneGame"), closed);
    co_await _scenes->Find("SceneGame")->Services().Get<SceneGame>().GoToFirstDestination();
}
