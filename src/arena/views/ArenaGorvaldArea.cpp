#include "arena/views/ArenaGorvaldArea.h"

#include "arena/battle/FixUtil.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "sim/entities/GorvaldArea.h"

Template ArenaGorvaldAreaTemplate()
{
    return {"GorvaldArea", [](SceneObject& object) {
                object.Add<ArenaGorvaldArea>();
                auto& mark = object.Add<SpriteRenderer>(nullptr, 1.6f);
                mark.IsFlat = true;
                mark.Layer = WorldLayer::Marks;
                mark.Pivot = {0.5f, 0.5f};
            }};
}

void ArenaGorvaldArea::Inject(Container& services)
{
    _area = &services.Get<const QvSim::GorvaldArea>();
    Object().SetPosition(FixUtil::ToVec3(_area->Position));
    Object().Get<SpriteRenderer>()->Picture = services.Get<Assets>().Get<Picture>("Pictures/marks/gorvald_area");
}
