#pragma once
#include "arena/views/PlainView.h"
#include "engine/container/Template.h"

namespace QvSim
{
class ResourcePatch;
}

// A stock that workers harvest.
class ArenaResourcePatch final : public PlainView
{
public:
    void Inject(Container& services) override;
    void Awake() override;

    const QvSim::ResourcePatch& ResourcePatch() const { return *_patch; }
    void ResourcesHarvested(int amount);
    void UpdateWorkerCount();

private:
    const QvSim::ResourcePatch* _patch = nullptr;
};
Template ArenaResourcePatchTemplate();
