#include "arena/camera/ArenaCameraBounds.h"

#include "engine/container/Container.h"
#include "sim/maps/MapData.h"
#include "sim/world/SimWorld.h"

void ArenaCameraBounds::Inject(Container& services)
{
    _world = &services.Get<QvSim::SimWorld>();
}

Box ArenaCameraBounds::Bounds() const
{
    const int width = _world->Map.Width();
    const int depth = _world->Map.Depth();
    return Box::Around({float(width / 2), 0, float(depth / 2)}, {float(width), 1, float(depth)});
}
