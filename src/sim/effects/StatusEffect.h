#pragma once
#include "sim/entities/EntityRef.h"
#include "sim/kinds/StatusEffectDI.h"
#include "sim/state/State.h"
#include "sim/stats/DynamicStat.h"
#include "sim/world/Timers.h"

namespace QvSim
{

// Names the entity that an effect comes from; for effects of area impacts, nobody.
using StatusEffectHandle = EntityRef;

// Who can carry status effects.
class IStatusEffectable
{
public:
    virtual void TakeStatusEffectDamage(const Damage& damage, StatusEffectHandle source) = 0;
    virtual StatModHandle TryAddStatMod(const IStatMod& mod) = 0; // an empty handle when the holder refuses it

protected:
    ~IStatusEffectable() = default;
};

// One thing that a status effect does to its holder: a change of a stat while it is active, or damage again and again.
class StatusEffectElement
{
public:
    StatusEffectElement(const StatusEffectElementDI& data, StatusEffectHandle source, int damageInputValue);

    const StatusEffectElementDI* Data;
    StatusEffectHandle Source; // of the whole effect
    Fixed CompareValue;        // the greater, the stronger; it never changes
    bool IsActive = false;

    void ApplyTo(IStatusEffectable& holder);
    void Remove();
    void Update(IStatusEffectable& holder, Fixed deltaSeconds);

private:
    StatModHandle _modifier;
    RepeatingTimer _timer;
    Damage _damage; // each time the timer fires

public:
    using State = StateOf<&StatusEffectElement::IsActive, &StatusEffectElement::_timer>;
};

// A condition that somebody put on a slug. It ends a while after its source has stopped keeping it alive.
class StatusEffect
{
public:
    StatusEffectHandle Handle;
    const StatusEffectDI* Data = nullptr;
    int DamageInputValue = 0; // the attack of the source at that time
    bool KeepAlive = false;   // for this frame only
    bool WantsRemoval = false;
    std::vector<StatusEffectElement> Elements;

    void Configure(StatusEffectHandle source, const StatusEffectDI& data, Fixed lingerSeconds, int damageInputValue);
    void Update(Fixed deltaSeconds);
    bool HasActiveElements() const;

private:
    SingleTimer _linger;

public:
    using State = StateOf<&StatusEffect::Handle, &StatusEffect::DamageInputValue, &StatusEffect::KeepAlive,
                          &StatusEffect::WantsRemoval, &StatusEffect::Elements, &StatusEffect::_linger>;
};

} // namespace QvSim
