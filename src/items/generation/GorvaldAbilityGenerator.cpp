#include "items/generation/GorvaldAbilityGenerator.h"

#include "data/items/WeightedRandomBag.h"
#include "schema/design_generated.h"
#include "sim/kinds/GorvaldAbilityPool.h"

std::vector<std::string> GorvaldAbilityGenerator::GenerateAbilitiesForGorvald(std::string_view resourceId,
                                                                              int level) const
{
    const Data::Record<Data::GorvaldData> record = _library.Gorvalds.TryGet(resourceId);
    if (!record)
        return {};
    const QvSim::GorvaldAbilityPool pool(*record);
    WeightedRandomBag<const QvSim::GorvaldAbilityPool::DropRate*> bag;
    for (const QvSim::GorvaldAbilityPool::DataPoint& set : pool.AbilitySetList)
        if (set.MinRequiredLevel <= level)
            for (const QvSim::GorvaldAbilityPool::DropRate& ability : set.Abilities)
                bag.AddEntry(&ability, ability.ChanceWeight);

    std::vector<std::string> ids;
    for (const QvSim::GorvaldAbilityPool::DropRate* ability : bag.GetRandomUnique(record->Slots()))
        ids.push_back(ability->AbilityId);
    return ids;
}
