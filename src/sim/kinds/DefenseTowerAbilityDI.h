#pragma once
#include "sim/kinds/ProjectileDI.h"

namespace QvSim
{

// How a defense tower shoots. It always shoots at enemy slugs; the faction is for those who show the tower.
struct DefenseTowerAbilityDI {
    static constexpr const char* ResId = "attack";

    FactionFilterFlags TargetFaction{};
    TargetConditionalFilterFlags TargetConditionals{};
    Fixed Range;
    Fixed CooldownSeconds;
    ProjectileDI Projectile;

    DefenseTowerAbilityDI(const Data::DefenseTowerAbilityData& data, int level, const StatusEffectGroup& library);
};

} // namespace QvSim
