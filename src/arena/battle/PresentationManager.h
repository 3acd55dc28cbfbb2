#pragma once
#include "engine/container/Injectable.h"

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
    void Inject(Container& services) override;
    void CreateNewPresentations();
    void RecycleOldPresentations();

private:
    QvSim::SimWorld* _world = nullptr;
    ArenaObjectManager* _views = nullptr;
};
