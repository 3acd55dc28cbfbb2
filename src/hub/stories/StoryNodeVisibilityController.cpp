#include "hub/stories/StoryNodeVisibilityController.h"

#include "data/QvDataLibrary.h"
#include "encounters/WayIntoZone.h"
#include "engine/container/Container.h"
#include "hub/SetActiveGameObjects.h"
#include "schema/design_generated.h"

void StoryNodeVisibilityController::Inject(Container& services)
{
    _profile = &services.Get<ILocalProfile>();
    _library = &services.Get<const Data::QvDataLibrary>();
    _profile->CurrentCavernId().Subscribe([this](const std::string& id) { UpdateVisibility(id); }).AddTo(*this);
    _profile->LatestCompletedNodeId()
        .Subscribe([this](const std::string&) {
            if (_cavern)
                UpdateVisibility(Data::Text(_cavern->CavernId()));
        })
        .AddTo(*this);
}

void StoryNodeVisibilityController::UpdateVisibility(const std::string& cavernId)
{
    const auto cavern = _library->WorldCaverns.TryGet(cavernId);
    if (!cavern)
        return;
    _cavern = cavern.get(); // the library keeps it
    const Objects* const objects[] = {&WhenLocked, &WhenUnlocked, &WhenCompleted};
    const Objects& now = *objects[static_cast<int>(GetState())];
    SetActiveGameObjects(now.Activate, true);
    SetActiveGameObjects(now.Hide, false);
}

StoryNodeVisibilityController::ProgressionState StoryNodeVisibilityController::GetState() const
{
    if (_profile->HasCompletedNodeId(ScriptId))
        return ProgressionState::Completed;
    return HasComeTo(ScriptId, *_cavern, *_profile) ? ProgressionState::Unlocked : ProgressionState::Locked;
}
