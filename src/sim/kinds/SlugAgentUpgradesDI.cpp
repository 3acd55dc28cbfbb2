#include "sim/kinds/SlugAgentUpgradesDI.h"

#include "data/Record.h"
#include "schema/design_generated.h"

namespace QvSim
{

SlugAgentUpgradesDI::SlugAgentUpgradesDI(const Data::UnitAgentData& data)
{
    for (const Data::UnitUpgradeLevelData* levelData : Data::Each(data.Upgrades())) {
        SlugAgentUpgradeLevelDI& level = Levels.emplace_back();
        level.Rank = static_cast<int>(Levels.size());
        level.Cost = levelData->Cost();
        for (const Data::UnitUpgradeElementWrapper* element : Data::Each(levelData->Elements())) {
            if (const auto* stat = element->Element_as_UnitUpgradeElementStatData())
                level.Elements.push_back(
                    SlugUpgradeElementStatDI{stat->Stat(), stat->Function(), Fixed(stat->Value())});
            else if (const auto* time = element->Element_as_UnitUpgradeElementTrainTimeData())
                level.Elements.push_back(SlugUpgradeElementTrainTimeDI{Fixed(time->TimeMult())});
            else if (const auto* amount = element->Element_as_UnitUpgradeElementTrainAmountData())
                level.Elements.push_back(SlugUpgradeElementTrainAmountDI{amount->Amount()});
        }
    }
}

} // namespace QvSim
