#pragma once
#include "engine/scene/Component.h"
#include "profile/LocalProfile.h"

#include <vector>

namespace Data
{
struct QvDataLibrary;
struct WorldCavernData;
} // namespace Data

// Shows and hides what stands around somebody who has a story to tell, as far as the player has come with it.
class StoryNodeVisibilityController final : public Component
{
public:
    enum class ProgressionState { Locked, Unlocked, Completed };
    struct Objects {
        std::vector<SceneObject*> Activate, Hide;
    };

    std::string ScriptId; // set by the template, like what follows
    Objects WhenLocked, WhenUnlocked, WhenCompleted;

    void Inject(Container& services) override;

    // A story opens with the zone that bears its name: the first of the cavern, or one after a completed zone.
    ProgressionState GetState() const;

private:
    void UpdateVisibility(const std::string& cavernId);

    ILocalProfile* _profile = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    const Data::WorldCavernData* _cavern = nullptr; // the last one that is known
};
