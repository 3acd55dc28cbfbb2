#pragma once
#include "arena/battle/IArenaHud.h"
#include "engine/scene/Component.h"
#include "reactive/Subject.h"
#include "stage/camera/CameraOrientationLayer.h"
#include "stage/rigs/ArenaDeltaTime.h"

class ArenaAssetLibrary;
class ArenaBattleSetup;
class ArenaCameraViewController;
struct ArenaConfig;
class ArenaEventDispatch;
class ArenaGameTimer;
class ArenaHomeView;
class ArenaObservables;
class ArenaTeamManager;
class CameraComposer;
class Clock;
class FrameWaits;
class IArenaSimClient;
class ILoadingOverlay;
class IStoryNodePlayer;
class LoadingProgressTracker;
class PresentationManager;
namespace Data
{
struct LevelSetupData;
}
namespace QvSim
{
class Battle;
}

// Runs one battle: prepares it when the scene starts, and from then on steps the simulation and shows each step.
class ArenaController final : public Component
{
public:
    void Inject(Container& services) override;
    void Start() override;
    void Update() override;
    void OnDisable() override;

    Task<> Preparation() const { return _preparation.Task(); } // until all stands; fails when it can't be played

    // Ends when the player leaves the battle; is cancelled when the scene ends before that.
    Task<ArenaCompletionResult> ArenaCompletionTask() const { return _arenaCompletion.Task(); }
    void Finish(); // for the game-over window

    // Once after each step of the battle: first for the interface, then for units, to whose views services give it as
    // Observable<ArenaDeltaTime>.
    const Observable<ArenaDeltaTime>& UpdateAppearance() const { return _updateAppearance; }
    const Observable<ArenaDeltaTime>& UpdateArenaUnitAppearances() const { return _updateArenaUnitAppearances; }

    bool HasStarted() const { return _hasStarted; } // nothing moves before

private:
    Task<> Run();
    Task<> RunArena();
    Task<> Prepare();
    void ShowTheBeginning();
    void Begin();
    Task<> Join();
    Task<> PlayOpeningStory();
    Task<> DoIntroCameraDelay();
    void ShowWholeMap();
    bool AdvanceSimulation(bool isCatchingUp); // false: the next frame has to wait
    void RunStandardPresentationUpdate(ArenaDeltaTime step);
    void LetUnitsSettle();

    Container* _services = nullptr;
    ArenaBattleSetup* _setup = nullptr;
    Clock* _clock = nullptr;
    ArenaAssetLibrary* _pictures = nullptr;
    const ArenaConfig* _request = nullptr;
    ArenaTeamManager* _teams = nullptr;
    ArenaCameraViewController* _cameraView = nullptr;
    CameraComposer* _cameraComposer = nullptr;
    ArenaHomeView* _homeView = nullptr;
    const Data::LevelSetupData* _level = nullptr; // these five may be missing
    IStoryNodePlayer* _stories = nullptr;
    LoadingProgressTracker* _progress = nullptr;
    ILoadingOverlay* _overlay = nullptr;
    IArenaHud* _hud = nullptr;
    FrameWaits* _frames = nullptr;
    QvSim::Battle* _battle = nullptr;
    IArenaSimClient* _simClient = nullptr;
    ArenaObservables* _observables = nullptr;
    ArenaGameTimer* _gameTimer = nullptr;
    PresentationManager* _presentationManager = nullptr;
    ArenaEventDispatch* _eventDispatch = nullptr;

    TaskSource<> _preparation;
    TaskSource<ArenaCompletionResult> _arenaCompletion;
    // In the order in which they are published.
    Subject<ArenaDeltaTime> _updatePreEventProcessingAppearance;
    Subject<ArenaDeltaTime> _updatePostEventProcessingAppearance;
    Subject<ArenaDeltaTime> _updateAppearance;
    Subject<ArenaDeltaTime> _updateArenaUnitAppearances;
    CameraOrientationLayer _introCameraLayer;
    bool _hasStarted = false;
    float _secondsToSettle = 0;
};
