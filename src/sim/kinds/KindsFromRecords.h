#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/kinds/ISimGorvaldInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"

namespace QvSim
{

// Fill a kind with what its record says at a level. Items then add their own to SelfStats and link them in a loadout;
// until then LinkedStats is the same. They throw std::runtime_error when the record has no stats.
void ReadRecord(ISimSlugInstanceData& kind, const Data::UnitAgentData& record, int level,
                const StatusEffectGroup& effects);
void ReadRecord(ISimBuildingInstanceData& kind, const Data::Record<Data::DefenseTowerData>& record, int level,
                const StatusEffectGroup& effects);
void ReadRecord(ISimGorvaldInstanceData& kind, const Data::GorvaldData& record, int level);
void ReadRecord(ISimGorvaldAbilityInstanceData& kind, const Data::GorvaldAbilityData& record, int level,
                const StatusEffectGroup& effects);

} // namespace QvSim
