#pragma once
#include "encounters/IStoryNodePlayer.h"
#include "engine/container/Injectable.h"

// Plays the story of a node, which bears its name, and writes the node into the profile when the player has seen it.
class StoryEngineStoryNodePlayer final : public Injectable, public IStoryNodePlayer
{
public:
    void Inject(Container& services) override { _services = &services; }
    Task<> PlayStoryNode(std::string nodeId, CancelToken token = {}) override;

private:
    Container* _services = nullptr;
};
