#include "sim/components/Destructible.h"

#include <algorithm>

namespace QvSim
{

void Destructible::ReceiveDamage(const Damage& damage)
{
    if (!IsAlive() || damage.IsZero())
        return;
    Health += damage.IsHealing() ? damage.Healing : -damage.TotalDamage();
    Health = std::clamp(Health, 0, std::max(MaxHealth, 0));
    if (OnHealthChanged)
        OnHealthChanged(damage, Health);
}

void Destructible::SetNewMaxHealth(int maxHealth)
{
    if (maxHealth == MaxHealth)
        return;
    Health += maxHealth - MaxHealth;
    MaxHealth = maxHealth;
    if (OnMaxHealthChanged)
        OnMaxHealthChanged(maxHealth);
}

void Destructible::SetHealth(int health)
{
    Health = std::clamp(health, 0, std::max(MaxHealth, 0));
}

} // namespace QvSim
