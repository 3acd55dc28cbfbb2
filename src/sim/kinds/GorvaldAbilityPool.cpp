#include "sim/kinds/GorvaldAbilityPool.h"

#include "data/Record.h"
#include "schema/design_generated.h"

namespace QvSim
{

GorvaldAbilityPool::GorvaldAbilityPool(const Data::GorvaldData& data)
{
    for (const Data::GorvaldAbilityPoolData* set : Data::Each(data.AbilityPool())) {
        if (TryGetSet(set->MinRequiredLevel()))
            throw Data::BadRecord(Data::Text(data.ResId()) + ": two ability sets for the same level");
        DataPoint& point = AbilitySetList.emplace_back();
        point.MinRequiredLevel = set->MinRequiredLevel();
        for (const Data::GorvaldAbilityPoolItemDropData* item : Data::Each(set->Abilities()))
            point.Abilities.push_back({Data::Text(item->Id()), item->Chance()});
    }
}

const GorvaldAbilityPool::DataPoint* GorvaldAbilityPool::TryGetSet(int minRequiredLevel) const
{
    for (const DataPoint& point : AbilitySetList)
        if (point.MinRequiredLevel == minRequiredLevel)
            return &point;
    return nullptr;
}

} // namespace QvSim
