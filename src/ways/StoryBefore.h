#pragma once
#include "reactive/Task.h"

#include <string>

class Container;

// What is told before a battle, once for each player. A story that fails keeps nobody from the battle.
Task<> TellStoryBefore(std::string nodeId, Container& services, CancelToken token);
