#include "arena/views/ArenaGorvaldArea.h"

#include "arena/battle/ArenaObjectManager.h"
#include "arena/battle/FixUtil.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "sim/entities/GorvaldArea.h"

namespace
{
constexpr float NexusReach = 1.5f;
constexpr Vector3 BeforeNexus{-2.2f, 0, -0.9f}; // as the camera sees it, to the left
} // namespace

// Below the slots beside it.
Template ArenaGorvaldAreaTemplate()
{
    return {"GorvaldArea", [](SceneObject& object) {
                object.Add<ArenaGorvaldArea>();
                object.SetLocalRotation(Quaternion::Euler(0, 45, 0)); // upright to the camera
                auto& mark = object.Add<SpriteRenderer>(nullptr, 0.8f);
                mark.IsFlat = true;
                mark.Layer = WorldLayer::Marks;
                mark.Order = -2;
                mark.Pivot = {0.5f, 0.5f};
            }};
}

void ArenaGorvaldArea::Inject(Container& services)
{
    _area = &services.Get<const QvSim::GorvaldArea>();
    Object().SetPosition(FixUtil::ToVec3(_area->Position));
    Object().Get<SpriteRenderer>()->Picture = services.Get<Assets>().Get<Picture>("Pictures/marks/gorvald_area");
}

Vector3 ArenaGorvaldArea::StandingPlace(const Vector3& areaPosition, const ArenaObjectManager& views)
{
    const ArenaNexus* nexus = views.Nexii.TryGetNearest(areaPosition, NexusReach);
    return nexus ? nexus->Object().Position() + BeforeNexus : areaPosition;
}
