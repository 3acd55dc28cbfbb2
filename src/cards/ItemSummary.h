#pragma once
#include <memory>

class SceneObject;
struct IItemInstance;

// An item's badge, and beside it what it is called, how rare it is and what it does: for windows that ask about it.
// More words can be added to the column that is given back.
SceneObject& AddItemSummary(SceneObject& place, std::shared_ptr<IItemInstance> item);
