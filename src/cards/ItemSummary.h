#pragma once
#include <memory>

class SceneObject;
struct IItemInstance;

// An item's badge, and beside it what it is called, how rare it is and what it does: for windows that ask about it.
void AddItemSummary(SceneObject& place, std::shared_ptr<IItemInstance> item);
