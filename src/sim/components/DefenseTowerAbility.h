#pragma once
#include "sim/components/ProjectileLauncher.h"
#include "sim/components/TargetAcquisition.h"
#include "sim/state/State.h"
#include "sim/world/Timers.h"

namespace QvSim
{

class DefenseTower;
struct DefenseTowerAbilityDI;

// How one defense tower shoots: at an enemy slug in range, whenever it has cooled down.
class DefenseTowerAbility
{
public:
    void Configure(const DefenseTowerAbilityDI* ability, DefenseTower& tower, SimWorld& world); // none: never shoots
    BaseEntity* Update(Fixed deltaSeconds); // whom it shot at in this frame, if anybody

    const DefenseTowerAbilityDI* AbilityDI = nullptr;
    TargetAcquisition Targeting;
    bool InRangeOfTarget() const;

private:
    DefenseTower* _tower = nullptr;
    SimWorld* _world = nullptr;
    SingleTimer _cooldown;
    ProjectileLauncher _launcher;

public:
    using State = StateOf<&DefenseTowerAbility::Targeting, &DefenseTowerAbility::_cooldown>;
};

} // namespace QvSim
