#pragma once
#include "sim/components/GorvaldAbility.h"
#include "sim/state/State.h"

#include <ranges>
#include <string_view>
#include <vector>

namespace QvSim
{

// The Gorvald abilities of one player.
class AbilityInstances
{
public:
    std::vector<GorvaldAbility> All; // in slot order

    void Add(const GorvaldAbility& ability); // in place of one with the same id
    GorvaldAbility* TryGet(std::string_view abilityId);
    auto AllAbilityIds() const // to be walked
    {
        const auto id = [](const GorvaldAbility& ability) -> const std::string& {
            return ability.AbilityData->ResourceId;
        };
        return All | std::views::transform(id);
    }
    void Update(Fixed deltaSeconds); // once a frame

    using State = StateOf<&AbilityInstances::All>;
};

} // namespace QvSim
