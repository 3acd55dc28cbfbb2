#pragma once
#include "engine/container/Template.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

class ArenaAssetLibrary;
class IArenaMenus;

namespace QvSim
{
class ResourcePatch;
}

// A stock that workers harvest: it shrinks, and tells how many work there.
class ArenaResourcePatch final : public Component, public IPressHandler
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void OnPointerPress(const PointerEvent& event) override;

    const QvSim::ResourcePatch& ResourcePatch() const { return *_patch; }
    void ResourcesHarvested(int amount);
    void UpdateWorkerCount();

    static float ScaleOf(int remainingAmount); // 0: there is nothing left to see

private:
    void ShowAmount();

    Container* _services = nullptr;
    ArenaAssetLibrary* _pictures = nullptr;
    IArenaMenus* _menus = nullptr; // may be missing
    const QvSim::ResourcePatch* _patch = nullptr;
};
Template ArenaResourcePatchTemplate();
