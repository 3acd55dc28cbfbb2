#pragma once
#include "data/maps/MapObjectData.h"

// How large a geyser looks beside one that holds a large amount.
constexpr float GeyserScale(QvSim::ResourcePatchAmount amount)
{
    switch (amount) {
    case QvSim::ResourcePatchAmount::Small:
        return 0.3f;
    case QvSim::ResourcePatchAmount::Medium:
        return 0.6f;
    case QvSim::ResourcePatchAmount::Infinite:
        return 1.3f;
    default:
        return 1;
    }
}
