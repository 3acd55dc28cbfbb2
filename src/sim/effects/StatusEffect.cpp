#include "sim/effects/StatusEffect.h"

#include <algorithm>

namespace QvSim
{

StatusEffectElement::StatusEffectElement(const StatusEffectElementDI& data, StatusEffectHandle source,
                                         int damageInputValue)
    : Data(&data), Source(source)
{
    if (const auto* healthOverTime = std::get_if<HealthOverTimeElementDI>(&data.Effect)) {
        _timer = RepeatingTimer(healthOverTime->RepeatSeconds);
        _damage = healthOverTime->DamageFormula.Calculate(damageInputValue);
        CompareValue = _damage.TotalDamage() + _damage.Healing;
    } else {
        CompareValue = std::get<StatModElementDI>(data.Effect).FixValue;
    }
}

void StatusEffectElement::ApplyTo(IStatusEffectable& holder)
{
    if (const auto* statMod = std::get_if<StatModElementDI>(&Data->Effect))
        _modifier = holder.TryAddStatMod(*statMod);
    IsActive = true;
}

void StatusEffectElement::Remove()
{
    _modifier.Remove();
    IsActive = false;
}

void StatusEffectElement::Update(IStatusEffectable& holder, Fixed deltaSeconds)
{
    if (std::holds_alternative<HealthOverTimeElementDI>(Data->Effect) && _timer.Tick(deltaSeconds))
        holder.TakeStatusEffectDamage(_damage, Source);
}

void StatusEffect::Configure(StatusEffectHandle source, const StatusEffectDI& data, Fixed lingerSeconds,
                             int damageInputValue)
{
    Handle = source;
    Data = &data;
    DamageInputValue = damageInputValue;
    KeepAlive = false;
    WantsRemoval = false;
    _linger = SingleTimer(lingerSeconds);
    Elements.clear();
    for (const StatusEffectElementDI& element : data.Elements)
        Elements.emplace_back(element, source, damageInputValue);
}

void StatusEffect::Update(Fixed deltaSeconds)
{
    if (KeepAlive)
        KeepAlive = false;
    else
        WantsRemoval = _linger.Tick(deltaSeconds);
}

bool StatusEffect::HasActiveElements() const
{
    return std::any_of(Elements.begin(), Elements.end(), [](const StatusEffectElement& e) { return e.IsActive; });
}

} // namespace QvSim
