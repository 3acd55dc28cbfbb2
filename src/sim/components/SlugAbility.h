#pragma once
#include "sim/components/ProjectileLauncher.h"
#include "sim/components/TargetAcquisition.h"
#include "sim/state/State.h"
#include "sim/world/Timers.h"

namespace QvSim
{

class UnitAgent;
struct SlugAbilityDI;

// One thing that a slug does in a fight: finds its own targets, and fires at them when it has cooled down.
class SlugAbility
{
public:
    const SlugAbilityDI* AbilityDI = nullptr;
    TargetAcquisition Targeting;
    Fixed Threat; // to computer opponents

    void Configure(const SlugAbilityDI& data, UnitAgent& unit, SimWorld& world);
    // Gives the time for which no ability of the slug may fire now; 0 when it didn't fire, or asks for no pause.
    Fixed Update(Fixed deltaSeconds, bool mayUse);

    // Some abilities only fire while there is a second kind of target too, such as a foe for what heals friends.
    bool HasTarget() const { return Targeting.HasTarget() && (!_needsActivation || _activationTargeting.HasTarget()); }
    bool InFireRangeOfTarget() const;

    EntityRef TargetEntity() const { return Targeting.TargetEntity; }
    bool IsSelfTarget() const { return Targeting.HasTarget() && Targeting.IsTargetSelf; }
    EntityRef ActivationTarget() const { return _needsActivation ? _activationTargeting.TargetEntity : EntityRef(); }
    std::optional<FixedVector2> ActivationTargetPosition() const
    {
        return _needsActivation ? _activationTargeting.TargetPosition : std::nullopt;
    }
    bool HasEnemyActivationTarget() const { return _needsActivation && _activationTargeting.IsTargetEnemy(); }

private:
    Fixed FireRange() const;
    Fixed AcquireRange() const;
    void Attack();

    UnitAgent* _unit = nullptr;
    SimWorld* _world = nullptr;
    SingleTimer _cooldown;
    TargetAcquisition _activationTargeting;
    bool _needsActivation = false;
    ProjectileLauncher _launcher;

public:
    using State = StateOf<&SlugAbility::Targeting, &SlugAbility::_activationTargeting, &SlugAbility::_cooldown>;
};

} // namespace QvSim
