#pragma once
#include "engine/scene/Component.h"
#include "reactive/Task.h"

class CavernHubFocusable;
class HubLabels;
class IStoryNodePlayer;
class StoryNodeVisibilityController;
namespace Data
{
struct QvDataLibrary;
}

// A Gorvald who has something to tell, while the player is in his cavern. A tap lets him tell it, each time anew, but
// not before its time has come.
class CavernHubStoryNode final : public Component
{
public:
    std::string NodeId;          // the story; set by the template, like what follows
    std::string GorvaldId;       // who tells it
    SceneObject* Body = nullptr; // goes over into the story while it is told

    void PlayStory();

    void Inject(Container& services) override;

private:
    Task<> Play();
    void StandWhereNeeded(const std::string& cavernId);

    const Data::QvDataLibrary* _library = nullptr;
    IStoryNodePlayer* _stories = nullptr;
    CavernHubFocusable* _focusable = nullptr; // of the same object, like the next one
    const StoryNodeVisibilityController* _progress = nullptr;
    bool _isPlaying = false;
};

// Lets a Gorvald stand at this place of the hub.
CavernHubStoryNode& AddCavernHubStoryNode(SceneObject& place, const std::string& gorvaldId, const std::string& story,
                                          HubLabels& labels);
