#include "sim/components/DefenseTowerUpgrades.h"

#include "sim/kinds/ISimBuildingInstanceData.h"

namespace QvSim
{

namespace
{
// By `DefenseTowerUpgradeStatType`.
constexpr StatType UpgradedStats[] = {StatType::Attack, StatType::MaxHealth, StatType::Cooldown, StatType::AttackRange,
                                      StatType::Defense};
} // namespace

void DefenseTowerUpgrades::Configure(const ISimBuildingInstanceData& kind)
{
    StartOver(kind.Upgrades.Levels);
    Stats.ResetToDistilled(kind.SelfStats);
}

const DefenseTowerUpgradeLevelDI* DefenseTowerUpgrades::ApplyNextUpgrade()
{
    const Level* level = NextUpgrade();
    if (!level)
        return nullptr;
    ++NumLevelsUpgraded;
    for (const DefenseTowerUpgradeElementStatDI& element : level->Elements)
        ApplyUpgrade(element, UpgradedStats, Stats);
    return level;
}

} // namespace QvSim
