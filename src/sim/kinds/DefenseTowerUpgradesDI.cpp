#include "sim/kinds/DefenseTowerUpgradesDI.h"

#include "data/Record.h"
#include "schema/design_generated.h"

namespace QvSim
{

DefenseTowerUpgradesDI::DefenseTowerUpgradesDI(const Data::DefenseTowerData& data)
{
    for (const Data::DefenseTowerUpgradeLevelData* levelData : Data::Each(data.Upgrades())) {
        DefenseTowerUpgradeLevelDI& level = Levels.emplace_back();
        level.Rank = static_cast<int>(Levels.size());
        level.Cost = levelData->Cost();
        for (const Data::DefenseTowerUpgradeElementWrapper* element : Data::Each(levelData->Elements()))
            if (const auto* stat = element->Element_as_DefenseTowerUpgradeElementStatData())
                level.Elements.push_back({stat->Stat(), stat->Function(), Fixed(stat->Value())});
    }
}

} // namespace QvSim
