#pragma once
#include "arena/battle/IArenaHud.h"
#include "engine/container/Injectable.h"
#include "reactive/Observable.h"
#include "stage/rigs/ArenaDeltaTime.h"

namespace QvSim
{
class SimWorld;
}
class ArenaObjectManager;

// Keeps the views of slugs and Gorvalds in step with the battle. Who appears in a step has its view before the events
// of that step are told, and who vanishes has it until they have been.
class PresentationManager final : public Injectable
{
public:
    struct Config {
        Observable<ArenaDeltaTime> DoUpdatePreEventProcessingAppearance;
        Observable<ArenaDeltaTime> DoUpdatePostEventProcessingAppearance;
        Task<ArenaCompletionResult> ArenaCompletionTask; // from then on nothing comes or goes
    };
    void Inject(Container& services) override;
    void Configure(const Config& config);

private:
    void CreateNewPresentations();
    void RecycleOldPresentations();

    QvSim::SimWorld* _world = nullptr;
    ArenaObjectManager* _views = nullptr;
    DisposableGroup _updates;
};
