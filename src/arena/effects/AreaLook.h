#pragma once
#include "stage/effects/ArenaBursts.h"

#include <string_view>

// What rises from an area that works on slugs, and from the place where an ability of that name strikes.
struct AreaLook {
    std::string_view Name; // of the area or ability, without its prefix
    Burst Rises;
    Color Color;
    float Shake = 0; // of the camera, where it strikes

    // By the whole id, such as "area_flame_strike" or "cmda_flame_strike". What is unknown glows.
    static const AreaLook& Of(std::string_view id);
};
