#pragma once
#include "encounters/IStoryNodePlayer.h"
#include "engine/container/Injectable.h"

class ProfileInterface;
class StoryEngineService;

// Plays the story of a node, which bears its name, and writes the node into the profile when the player has seen it.
class StoryEngineStoryNodePlayer final : public Injectable, public IStoryNodePlayer
{
public:
    void Inject(Container& services) override;
    Task<> PlayStoryNode(std::string nodeId, CancelToken token = {}) override;

private:
    StoryEngineService* _storyEngine = nullptr;
    ProfileInterface* _profile = nullptr;
};
