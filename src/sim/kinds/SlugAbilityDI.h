#pragma once
#include "sim/kinds/ProjectileDI.h"

namespace QvSim
{

// How a slug finds targets, and what it fires at them.
struct SlugAbilityDI {
    std::string ResId;
    Fixed MinTargetAcquireRange;
    Fixed RangeMultiplier; // of the slug's own range and cooldowns
    Fixed CooldownMultiplier;
    Fixed GlobalCooldownMultiplier;
    bool ActivelyReacquireTarget = false;
    Targeting Targets;
    std::optional<Targeting> ActivationTargets; // such a one must be there too before the ability is used
    std::optional<ProjectileDI> Projectile;

    SlugAbilityDI(const Data::UnitAbilityData& data, int level, const StatusEffectGroup& library);
};

} // namespace QvSim
