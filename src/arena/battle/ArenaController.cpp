#include "arena/battle/ArenaController.h"

#include "arena/battle/ArenaBattleSetup.h"
#include "arena/battle/ArenaEventDispatch.h"
#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/ILoadingOverlay.h"
#include "arena/battle/PresentationManager.h"
#include "arena/camera/ArenaHomeView.h"
#include "arena/commands/IArenaSimClient.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Clock.h"
#include "base/Files.h"
#include "base/Log.h"
#include "data/Record.h"
#include "data/loading/LoadingProgressTracker.h"
#include "encounters/ArenaConfig.h"
#include "encounters/IStoryNodePlayer.h"
#include "engine/container/Container.h"
#include "engine/framework/TimeSlicedLoadRunner.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "reactive/FrameWaits.h"
#include "schema/design_generated.h"
#include "sim/battles/BattleFiles.h"
#include "sim/maps/MapData.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraComposer.h"
#include "stage/ground/ArenaMapArt.h"

namespace
{
constexpr float LoadSliceSeconds = 1 / 300.0f; // a fifth of a frame
constexpr double IntroMilliseconds = 2000;
constexpr double LongestWaitForOthers = 30;
} // namespace

void ArenaController::Inject(Container& services)
{
    _services = &services;
    _setup = &services.Get<ArenaBattleSetup>();
    _clock = &services.Get<Clock>();
    _pictures = &services.Get<ArenaAssetLibrary>();
    _request = &services.Get<const ArenaConfig>();
    _teams = &services.Get<ArenaTeamManager>();
    _cameraView = &services.Get<ArenaCameraViewController>();
    _cameraComposer = &services.Get<CameraComposer>();
    _homeView = &services.Get<ArenaHomeView>();
    _level = services.Find<const Data::LevelSetupData>();
    _stories = services.Find<IStoryNodePlayer>();
    _progress = services.Find<LoadingProgressTracker>();
    _overlay = services.Find<ILoadingOverlay>();
    _hud = services.Find<IArenaHud>();
    _frames = &services.Get<FrameWaits>();
    _battle = &services.Get<QvSim::Battle>();
    _simClient = &services.Get<IArenaSimClient>();
    _observables = &services.Get<ArenaObservables>();
    _gameTimer = &services.Get<ArenaGameTimer>();
    _presentationManager = &services.Get<PresentationManager>();
    _eventDispatch = &services.Get<ArenaEventDispatch>();
}

void ArenaController::Start()
{
    Run().Forget();
}

Task<> ArenaController::Run()
{
    const Task<> arena = RunArena();
    if (co_await Outcome(arena) == TaskStatus::Cancelled)
        Log::Detail("Arena Control cancelled with exception '{0}'", Cancelled().what());
    arena.ThrowUnlessCompleted();
}

Task<> ArenaController::RunArena()
{
    if (_progress)
        _progress->AddTask("prefabs", Preparation());
    const Task<> preparing = Prepare();
    if (co_await Outcome(preparing) == TaskStatus::Failed) {
        _preparation.TryFail(preparing.Error()); // whoever loads the scene leads out of it
        co_return;
    }
    preparing.ThrowUnlessCompleted();
    _preparation.TryComplete();
    if (_overlay)
        _overlay->Hide();

    if (!_hasStarted)
        co_await PlayOpeningStory();
    co_await DoIntroCameraDelay();
    if (!_hasStarted)
        Begin();
}

void ArenaController::Begin()
{
    _simClient->Begin([this](bool isCatchingUp) { return AdvanceSimulation(isCatchingUp); });
    _hasStarted = true;
}

// In steps of a few frames each, so that the loading screen stays alive.
Task<> ArenaController::Prepare()
{
    TimeSlicedLoadRunner loaders(LoadSliceSeconds, _services->GetAll<ITimeSlicedLoader>(), *_clock, *_frames);
    co_await loaders.Run(Token());

    _setup->IntroduceTeamsAndPlayers();
    co_await _frames->NextFrameStart(Token());

    const QvSim::MapData& map = _battle->World().Map;
    BuildMapArt(Object(), {map.Width(), map.Depth(), [&map](int x, int z) { return map.GetTile(x, z); }},
                map.AllProps(), *_pictures->ArenaEnvironments.Get(_request->EnvId));
    co_await _frames->NextFrameStart(Token());

    _setup->SpawnOpeningViews();
    co_await _frames->NextFrameStart(Token());

    ShowWholeMap();
    _presentationManager->Configure(PresentationManager::Config{
        _updatePreEventProcessingAppearance, _updatePostEventProcessingAppearance, ArenaCompletionTask()});
    if (!_teams->LocalPlayer.Value()) {
        ShowTheBeginning();
        co_await Join();
    }
    if (_hud)
        _hud->BeginBattle(ArenaCompletionTask());
    ShowTheBeginning();
    RunStandardPresentationUpdate({0});
}

// What the players begin with.
void ArenaController::ShowTheBeginning()
{
    _updatePreEventProcessingAppearance.Publish({0});
    _eventDispatch->HandleCommands(true);
    _updatePostEventProcessingAppearance.Publish({0});
}

// The others are fighting already: the loading screen stays until this player has come in, and sees what they see.
Task<> ArenaController::Join()
{
    Begin();
    for (const double began = _clock->UnscaledTime(); _simClient->IsJoining(); co_await _frames->NextFrame(Token()))
        if (_clock->UnscaledTime() - began > LongestWaitForOthers)
            throw std::runtime_error("The host does not let this player in.");
}

// A story that fails must not hold the battle up.
Task<> ArenaController::PlayOpeningStory()
{
    const std::string nodeId = _level ? Data::Text(_level->DialogueOnCombatStartId()) : "";
    if (nodeId.empty() || !_stories)
        co_return;
    const Task<> story = _stories->PlayStoryNode(nodeId, Token());
    if (co_await Outcome(story) == TaskStatus::Failed)
        Log::Exception(story.Error());
}

// The camera has it all in view first, and glides to the player's nexus when that layer is gone.
void ArenaController::ShowWholeMap()
{
    const float width = float(_battle->World().Map.Width());
    const Vector3 middle{width * 0.5f, 0, float(_battle->World().Map.Depth()) * 0.5f};
    const Vector3 back = _cameraView->ViewDirection() * (-4 * width);
    _introCameraLayer.Priority = 1;
    _introCameraLayer.EaseRemove = EaseAction{EaseInOutSine, FixedTimeEaseDurationModulator(1)};
    _introCameraLayer.CurrentOrientation.Set(CameraOrientation::LookAt(middle + back, middle));
    _cameraComposer->AddOverride(_introCameraLayer);
}

Task<> ArenaController::DoIntroCameraDelay()
{
    co_await _frames->Delay(IntroMilliseconds, DelayClock::Unscaled, Token());
    _homeView->Begin();
    _cameraComposer->RemoveOverride(_introCameraLayer);
}

void ArenaController::Update()
{
    if (!_hasStarted || _observables->IsSimPaused().Value())
        return;
    if (_observables->IsGameOver().Value())
        return LetUnitsSettle();
    _simClient->UpdateSim(_clock->FrameTime());
}

// No step comes any more, but bodies still finish what they were doing: they come to rest, or vanish.
void ArenaController::LetUnitsSettle()
{
    _secondsToSettle -= _clock->FrameTime();
    if (_secondsToSettle > 0)
        return;
    _secondsToSettle = _battle->FrameSeconds().ToFloat();
    _updateArenaUnitAppearances.Publish({0});
}

bool ArenaController::AdvanceSimulation(bool isCatchingUp)
{
    if (!_battle->PlayFrame())
        return false;
    const Fixed step = _battle->FrameSeconds();
    _gameTimer->SetElapsedSeconds(static_cast<float>(step.ToDouble() * static_cast<double>(_battle->Frame)));
    _eventDispatch->IntroduceNewPlayers();
    if (isCatchingUp && !_battle->IsOver()) { // what moves is shown as it is in the end
        _eventDispatch->HandleCommands(true);
        return true;
    }
    _updatePreEventProcessingAppearance.Publish({step});
    _eventDispatch->HandleCommands(false);
    _updatePostEventProcessingAppearance.Publish({step});
    RunStandardPresentationUpdate({step});
    return true;
}

void ArenaController::RunStandardPresentationUpdate(ArenaDeltaTime step)
{
    _updateAppearance.Publish(step);
    _updateArenaUnitAppearances.Publish(step);
}

void ArenaController::Finish()
{
    _arenaCompletion.TryComplete(ArenaCompletionResult::Normal);
    Log::Information("Arena Sequence Finished!");
}

void ArenaController::OnDisable()
{
    if (_battle->Frame > 0)
        Files::Write(Files::PlayerFolder() + "/last_battle.json", WriteJson(QvSim::ToBattleFile(*_battle)));
    if (_arenaCompletion.TryCancel())
        Log::Information("Arena Sequence Canceled!");
}
