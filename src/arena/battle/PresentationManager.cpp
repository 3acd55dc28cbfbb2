#include "arena/battle/PresentationManager.h"

#include "arena/battle/ArenaObjectManager.h"
#include "base/Log.h"
#include "engine/container/Container.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

static void TellEnd(const Task<>& lifecycle)
{
    try {
        lifecycle.ThrowUnlessCompleted();
        Log::Detail("PresentationManager lifecycleAsObservable: OnNext");
        Log::Detail("PresentationManager lifecycleAsObservable: OnCompleted");
    } catch (const std::exception& error) {
        Log::Detail("PresentationManager lifecycleAsObservable: OnError with exception '{0}'", error.what());
    }
}

void PresentationManager::Inject(Container& services)
{
    _world = &services.Get<SimWorld>();
    _views = &services.Get<ArenaObjectManager>();
}

void PresentationManager::DoConfigure(const ConfigRequest<Config>& request,
                                      const Lifecycle<PresentationManager>& lifecycle)
{
    const Config* config = request.TryGetConfigData();
    if (!config)
        return;
    config->DoUpdatePreEventProcessingAppearance.Subscribe([this] { CreateNewPresentations(); }).AddTo(lifecycle);
    config->DoUpdatePostEventProcessingAppearance.Subscribe([this] { RecycleOldPresentations(); }).AddTo(lifecycle);
    config->ArenaCompletionTask
        .OnEnd([this, battle = config->ArenaCompletionTask] {
            if (battle.Status() == TaskStatus::Cancelled)
                return Log::Detail("PresentationManager ArenaCompletionTask Canceled!");
            Log::Detail("PresentationManager ArenaCompletionTask finished with result 'Normal'!");
            FinishCurrentLifecycleInternal();
        })
        .AddTo(lifecycle);
    lifecycle.Task.OnEnd([task = lifecycle.Task] { TellEnd(task); });
}

// The views place themselves.
void PresentationManager::CreateNewPresentations()
{
    for (const UnitAgent& unit : _world->Querier->Units.GetAllUnits())
        if (!_views->Slugs.TryGet(unit))
            _views->Slugs.Spawn(unit, false);
    for (const Gorvald& gorvald : _world->Querier->Bases.GetAllGorvalds())
        if (!_views->Gorvalds.TryGet(gorvald))
            _views->Gorvalds.Spawn(gorvald, false);
}

void PresentationManager::RecycleOldPresentations()
{
    _views->Slugs.DestroyAllBut([this](std::uint64_t id) { return _world->Get<UnitAgent>(EntityRef(id)) != nullptr; });
    _views->Gorvalds.DestroyAllBut([this](std::uint64_t id) { return _world->Get<Gorvald>(EntityRef(id)) != nullptr; });
}
