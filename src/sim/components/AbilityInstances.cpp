#include "sim/components/AbilityInstances.h"

namespace QvSim
{

void AbilityInstances::Add(const GorvaldAbility& ability)
{
    if (GorvaldAbility* same = TryGet(ability.AbilityData->ResourceId))
        *same = ability;
    else
        All.push_back(ability);
}

GorvaldAbility* AbilityInstances::TryGet(std::string_view abilityId)
{
    for (GorvaldAbility& ability : All)
        if (ability.AbilityData->ResourceId == abilityId)
            return &ability;
    return nullptr;
}

void AbilityInstances::Update(Fixed deltaSeconds)
{
    for (GorvaldAbility& ability : All)
        ability.Cooldown.Tick(deltaSeconds);
}

} // namespace QvSim
