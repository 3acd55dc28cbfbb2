#include "sim/kinds/DefenseTowerAbilityDI.h"

#include "schema/design_generated.h"

namespace QvSim
{

DefenseTowerAbilityDI::DefenseTowerAbilityDI(const Data::DefenseTowerAbilityData& data, int level,
                                             const StatusEffectGroup& library)
    : TargetFaction(data.TargetFaction()),
      TargetConditionals(data.TargetConditionals()),
      Range(data.Range()),
      CooldownSeconds(data.CooldownSeconds()),
      Projectile(*data.Projectile(), level, library)
{
}

} // namespace QvSim
