#include "sim/kinds/SlugAbilityDI.h"

#include "schema/design_generated.h"

namespace QvSim
{

SlugAbilityDI::SlugAbilityDI(const Data::UnitAbilityData& data, int level, const StatusEffectGroup& library)
    : ResId(Data::Text(data.ResId())),
      MinTargetAcquireRange(data.MinAcquireTargetRange()),
      RangeMultiplier(data.RangeMult()),
      CooldownMultiplier(data.CooldownMult()),
      GlobalCooldownMultiplier(data.GlobalCooldownMult()),
      ActivelyReacquireTarget(data.ActivelyReacquireTarget()),
      Targets(data.Targets())
{
    if (data.ActivationTargets())
        ActivationTargets.emplace(data.ActivationTargets());
    if (data.Projectile())
        Projectile.emplace(*data.Projectile(), level, library);
}

} // namespace QvSim
