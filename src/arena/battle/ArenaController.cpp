#include "arena/battle/ArenaController.h"

#include "arena/battle/ArenaBattleSetup.h"
#include "arena/battle/ArenaEventDispatch.h"
#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/ILoadingOverlay.h"
#include "arena/battle/PresentationManager.h"
#include "arena/camera/ArenaHomeView.h"
#include "arena/commands/IArenaSimClient.h"
#include "arena/commands/PendingSimCommandQueue.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "data/Record.h"
#include "data/loading/LoadingProgressTracker.h"
#include "encounters/ArenaConfig.h"
#include "encounters/IStoryNodePlayer.h"
#include "engine/container/Container.h"
#include "engine/framework/TimeSlicedLoadRunner.h"
#include "reactive/FrameWaits.h"
#include "schema/design_generated.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/world/Simulation.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraComposer.h"
#include "stage/ground/ArenaMapArt.h"

namespace
{
constexpr float LoadSliceSeconds = 1 / 30.0f;
constexpr double IntroMilliseconds = 2000;
} // namespace

void ArenaController::Inject(Container& services)
{
    _services = &services;
    _frames = &services.Get<FrameWaits>();
    _sim = &services.Get<QvSim::Simulation>();
    _simClient = &services.Get<IArenaSimClient>();
    _simCommandQueue = &services.Get<PendingSimCommandQueue>();
    _obs = &services.Get<ArenaObservables>();
    _gameTimer = &services.Get<ArenaGameTimer>();
    _presentationManager = &services.Get<PresentationManager>();
    _eventDispatch = &services.Get<ArenaEventDispatch>();
}

void ArenaController::Start()
{
    RunArena().Forget();
}

Task<> ArenaController::RunArena()
{
    const TaskSource<> preparing;
    if (auto* progress = _services->Find<LoadingProgressTracker>())
        progress->AddTask("prefabs", preparing.Task());
    TimeSlicedLoadRunner loaders(LoadSliceSeconds, _services->GetAll<ITimeSlicedLoader>(), _services->Get<Clock>(),
                                 *_frames);
    co_await loaders.Run(Token());

    ArenaBattleSetup& setup = _services->Get<ArenaBattleSetup>();
    setup.AssembleWorld();
    BuildMapArt(Object(), _sim->World.Map, _services->Get<const ArenaConfig>().EnvId);
    setup.SpawnOpeningViews();
    ShowWholeMap();
    _presentationManager->Configure(
        {_updatePreEventProcessingAppearance, _updatePostEventProcessingAppearance, ArenaCompletionTask()});
    if (auto* hud = _services->Find<IArenaHud>())
        hud->BeginBattle(ArenaCompletionTask());
    _updatePreEventProcessingAppearance.Publish({0});
    _updatePostEventProcessingAppearance.Publish({0});
    RunStandardPresentationUpdate({0});
    preparing.TryComplete();
    if (auto* overlay = _services->Find<ILoadingOverlay>())
        overlay->Hide();

    co_await PlayOpeningStory();
    co_await DoIntroCameraDelay();

    // A battle on this device alone never gets what is held back for network players.
    _sim->World.Managers.BuildSlots->ForceClearMultiplayerSlotConfig();
    _sim->World.Managers.ResourceGeysers->ForceClearMultiplayerGeyserConfig();
    _hasStarted = true;
}

// A story that fails must not hold the battle up.
Task<> ArenaController::PlayOpeningStory()
{
    const auto* level = _services->Find<const Data::LevelSetupData>();
    const std::string nodeId = level ? Data::Text(level->DialogueOnCombatStartId()) : "";
    auto* stories = _services->Find<IStoryNodePlayer>();
    if (nodeId.empty() || !stories)
        co_return;
    const Task<> story = stories->PlayStoryNode(nodeId, Token());
    if (co_await Outcome(story) == TaskStatus::Failed)
        Log::Exception(story.Error());
}

// The camera has it all in view first, and glides to the player's nexus when that layer is gone.
void ArenaController::ShowWholeMap()
{
    const float width = float(_sim->World.Map.Width());
    const Vector3 middle{width * 0.5f, 0, float(_sim->World.Map.Depth()) * 0.5f};
    const Vector3 back = _services->Get<ArenaCameraViewController>().ViewDirection() * (-4 * width);
    _introCameraLayer.Priority = 1;
    _introCameraLayer.EaseRemove = EaseAction{EaseInOutSine, FixedTimeEaseDurationModulator(1)};
    _introCameraLayer.CurrentOrientation.Set(CameraOrientation::LookAt(middle + back, middle));
    _services->Get<CameraComposer>().AddOverride(_introCameraLayer);
}

Task<> ArenaController::DoIntroCameraDelay()
{
    co_await _frames->Delay(IntroMilliseconds, DelayClock::Unscaled, Token());
    _services->Get<ArenaHomeView>().Begin();
    _services->Get<CameraComposer>().RemoveOverride(_introCameraLayer);
}

void ArenaController::Update()
{
    if (!_hasStarted || _obs->IsSimPaused().Value() || _obs->IsGameOver().Value())
        return;
    if (!_simClient->UpdateSim(_services->Get<Clock>().FrameTime()))
        return;
    const std::int64_t frame = _simClient->CurrentFrame().Value();
    const Fixed step = _simClient->FrameStepSeconds();
    AdvanceSimulation(frame, step, static_cast<float>(step.ToDouble() * static_cast<double>(frame)), false);
}

void ArenaController::AdvanceSimulation(std::int64_t simFrame, Fixed dtSeconds, float elapsedSeconds,
                                        bool ignorePresentationCommands)
{
    _sim->ExecuteFrame(simFrame, dtSeconds, _simCommandQueue->PopAllCommandsForFrame(simFrame));
    _gameTimer->SetElapsedSeconds(elapsedSeconds);
    _updatePreEventProcessingAppearance.Publish({dtSeconds});
    _eventDispatch->HandleCommands(ignorePresentationCommands);
    _updatePostEventProcessingAppearance.Publish({dtSeconds});
    RunStandardPresentationUpdate({dtSeconds});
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
    if (_arenaCompletion.TryCancel())
        Log::Information("Arena Sequence Canceled!");
}
