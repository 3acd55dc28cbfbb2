#pragma once
#include "stage/effects/ArenaBursts.h"

#include <optional>
#include <string_view>

// How a kind of projectile flies, and what it does where it starts and ends.
struct ProjectileEffects {
    std::string_view ResId; // also the name of its picture
    float Size;
    float Arc;  // how high it rises on its way, in shares of the way
    float Spin; // degrees a second; 0: it points where it flies
    std::optional<Burst> Trail;
    Burst Impact;

    static const ProjectileEffects& Of(std::string_view resId); // a common one for what is unknown
};
