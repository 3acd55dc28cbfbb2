#pragma once
#include "stage/ground/MapGround.h"

#include <span>

namespace QvSim
{
struct MODProp;
}

// Lays the ground of a map under the place's object, which stands at the origin, and its props, in the look of the
// environment.
void BuildMapArt(SceneObject& place, MapGround::Tiles tiles, std::span<const QvSim::MODProp> props,
                 const Data::ArenaEnvironmentData& environment);
