#include "sim/effects/Impact.h"

#include "sim/entities/DefenseTower.h"
#include "sim/entities/UnitAgent.h"
#include "sim/kinds/ImpactEffectDI.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void ApplyImpact(const EntityImpactEffectDI& impact, BaseEntity& target, EntityRef source, int attack, SimWorld& world)
{
    UnitAgent* slug = world.Get<UnitAgent>(target.Ref);
    if (slug && impact.StatusEffect) // only slugs carry status effects
        slug->StatusEffects.Add(source, *impact.StatusEffect, impact.EffectLingerSeconds, attack);

    const Damage damage = impact.DamageFormula ? impact.DamageFormula->Calculate(attack) : Damage();
    if (damage.IsZero())
        return;
    // Slugs and defense towers have a defense, but not against what they do to themselves.
    if (slug && source != slug->Ref)
        slug->TakeDamage(damage, world.Get<UnitAgent>(source));
    else if (DefenseTower* tower = world.Get<DefenseTower>(target.Ref))
        tower->TakeDamage(damage);
    else if (IDestructibleEntity* destructible = target.AsDestructible())
        destructible->Body.ReceiveDamage(damage);
}

} // namespace QvSim
