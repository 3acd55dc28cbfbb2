/*
 * Marks an area on the ground and works out where a Gorvald of that area is shown. Inject places
 * the mark at the entity's position and sets its picture. The static StandingPlace needs no mark:
 * it takes any position and moves it in front of a nexus that is near.
 */
#include "arena/views/ArenaGorvaldArea.h"

#include "arena/battle/ArenaObjectManager.h"
#include "arena/battle/FixUtil.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "sim/entities/GorvaldArea.h"
#include "stage/camera/CameraDirectionService.h"

namespace
{
constexpr float NexusReach = 1.5f;
// The two swap x and z, so both lie about 2.4 from the position of the nexus.
constexpr Vector3 BeforeNexusLeft{-2.2f, 0, -0.9f}; // as the camera sees it
constexpr Vector3 BeforeNexusRight{-0.9f, 0, -2.2f};
constexpr float HiddenBeside = 1.5f; // from the middle of a tower
constexpr float HiddenBehind = 3.5f;

bool IsHiddenByTower(const Vector3& place, const ArenaObjectManager& views)
{
    return views.TowerSlots.TryGetFirstConditional([&](const ArenaTowerSlot& slot) {
        using namespace CameraDirectionService;
        // Points from the place to the slot: a positive share toward the camera means that the
        // slot stands in front. A slot 2 units nearer and 1 aside hides the place, one 2 aside
        // does not. Slots count whether or not a tower stands on them.
        const Vector3 way = slot.Object().Position() - place;
        const float behind = Dot(way, DirectionTowardCameraXZ);
        const float beside = Dot(way, TransformOffsetToCameraDirectionxZ({1, 0, 0}));
        return behind > 0 && behind < HiddenBehind && std::abs(beside) < HiddenBeside;
    });
}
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
    if (!nexus)
        return areaPosition;
    const Vector3 left = nexus->Object().Position() + BeforeNexusLeft;
    // The right spot is the fallback and is not tested itself.
    return IsHiddenByTower(left, views) ? nexus->Object().Position() + BeforeNexusRight : left;
}
