#include "arena/views/ArenaResourcePatch.h"

#include "arena/views/IArenaMenus.h"
#include "arena/views/OwnerLook.h"
#include "base/Text.h"
#include "engine/container/Container.h"
#include "engine/draw/TextRenderer.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/ResourcePatch.h"
#include "stage/effects/TeamRing.h"
#include "stage/input/TouchBox.h"
#include "stage/rigs/BuildingRig.h"

namespace
{
constexpr float PatchHeight = 1.5f;
} // namespace

Template ArenaResourcePatchTemplate()
{
    return {"ResourcePatch", [](SceneObject& object) {
                object.Add<ArenaResourcePatch>();
                object.Add<TeamRing>(1.9f);
                AddTouchBox(object, 1.4f, 1);
                AddBuildingBody(object);
                SceneObject& workers = object.AddChild("Workers");
                workers.SetLocalPosition({0, PatchHeight, 0});
                workers.Add<TextRenderer>();
            }};
}

void ArenaResourcePatch::Inject(Container& services)
{
    _services = &services;
    _pictures = &services.Get<ArenaAssetLibrary>();
    _menus = services.Find<IArenaMenus>();
    _patch = &services.Get<const QvSim::ResourcePatch>();
}

void ArenaResourcePatch::Awake()
{
    const OwnerLook look = OwnerLook::Of(_patch->Owner(), *_services);
    Object().Get<TeamRing>()->Show(*look.Colors);
    Object().GetBelow<BuildingRig>()->Configure(_pictures->Sites.TryGet("resource_patch"), look.Tint, PatchHeight);
    ShowAmount();
    UpdateWorkerCount();
}

float ArenaResourcePatch::ScaleOf(int remainingAmount)
{
    return remainingAmount <= 0     ? 0
           : remainingAmount <= 100 ? 0.3f
           : remainingAmount <= 250 ? 0.5f
           : remainingAmount <= 500 ? 0.8f
                                    : 1.2f;
}

void ArenaResourcePatch::ShowAmount()
{
    const float scale = _patch->IsInfinite() ? 1.2f : ScaleOf(_patch->RemainingAmount);
    SceneObject& body = *Object().Find("Body");
    body.SetActive(scale > 0);
    body.SetLocalScale({scale, scale, scale});
}

void ArenaResourcePatch::ResourcesHarvested(int)
{
    ShowAmount();
}

void ArenaResourcePatch::UpdateWorkerCount()
{
    Object().GetBelow<TextRenderer>(true)->Set(Format("{0} / {1}", _patch->NumWorkers(), _patch->MaxWorkers));
}

void ArenaResourcePatch::OnPointerPress(const PointerEvent&)
{
    if (_menus)
        _menus->OpenMenu(Object(), *_patch);
}
