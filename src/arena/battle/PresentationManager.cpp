#include "arena/battle/PresentationManager.h"

#include "arena/battle/ArenaObjectManager.h"
#include "engine/container/Container.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

void PresentationManager::Inject(Container& services)
{
    _world = &services.Get<SimWorld>();
    _views = &services.Get<ArenaObjectManager>();
}

void PresentationManager::Configure(const Config& config)
{
    config.DoUpdatePreEventProcessingAppearance.TakeUntil(config.ArenaCompletionTask)
        .Subscribe([this] { CreateNewPresentations(); })
        .AddTo(_updates);
    config.DoUpdatePostEventProcessingAppearance.TakeUntil(config.ArenaCompletionTask)
        .Subscribe([this] { RecycleOldPresentations(); })
        .AddTo(_updates);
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
