#pragma once
#include "reactive/Task.h"

#include <string>

// Plays a scene of the story. The task ends when the player has seen it.
class IStoryNodePlayer
{
public:
    virtual ~IStoryNodePlayer() = default;
    virtual Task<> PlayStoryNode(std::string nodeId, CancelToken token = {}) = 0;
};
