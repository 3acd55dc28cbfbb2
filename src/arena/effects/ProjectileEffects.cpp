#include "arena/effects/ProjectileEffects.h"

#include <algorithm>

const ProjectileEffects& ProjectileEffects::Of(std::string_view resId)
{
    static constexpr ProjectileEffects effects[]{
        {"proj_spit", 0.38f, 0.18f, 0, Burst::Drop, Burst::Drop},
        {"proj_dot", 0.3f, 0.22f, 0, {}, Burst::Hit},
        {"proj_ember", 0.5f, 0.1f, 0, Burst::Fire, Burst::Fire},
        {"proj_heart", 0.45f, 0.3f, 90, Burst::Heart, Burst::Heart},
        {"proj_needle", 0.6f, 0.04f, 0, {}, Burst::Hit},
        {"proj_note", 0.45f, 0.25f, 120, Burst::Note, Burst::Note},
        {"proj_pea", 0.36f, 0.06f, 0, {}, Burst::Leaf},
        {"proj_pebble", 0.45f, 0.35f, 540, Burst::Dust, Burst::Pebble},
        {"proj_pudding", 0.7f, 0.5f, 300, Burst::Drop, Burst::Drop},
        {"proj_snowball", 0.45f, 0.28f, 240, Burst::Frost, Burst::Frost},
        {"proj_spark", 0.55f, 0.02f, 0, Burst::Spark, Burst::Spark},
        {"proj_spore", 0.45f, 0.25f, 200, Burst::Spore, Burst::Spore},
        {"proj_bonk", 0.5f, 0, 360, {}, Burst::Hit},
        {"proj_stomp", 0.8f, 0, 0, Burst::Dust, Burst::Dust},
    };
    const auto* found = std::ranges::find(effects, resId, &ProjectileEffects::ResId);
    return found == std::end(effects) ? effects[0] : *found;
}
