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
    _upgrades = &kind.Upgrades;
    NumLevelsUpgraded = 0;
    Stats.ResetToDistilled(kind.SelfStats);
}

int DefenseTowerUpgrades::NumUpgradeLevelsRemaining() const
{
    return static_cast<int>(_upgrades->Levels.size()) - NumLevelsUpgraded;
}

const DefenseTowerUpgradeLevelDI* DefenseTowerUpgrades::NextUpgrade() const
{
    return HasUpgradeLevelsRemaining() ? &_upgrades->Levels[static_cast<std::size_t>(NumLevelsUpgraded)] : nullptr;
}

const DefenseTowerUpgradeLevelDI* DefenseTowerUpgrades::ApplyNextUpgrade()
{
    const DefenseTowerUpgradeLevelDI* level = NextUpgrade();
    if (!level)
        return nullptr;
    ++NumLevelsUpgraded;
    for (const DefenseTowerUpgradeElementStatDI& element : level->Elements) {
        const auto stat = static_cast<std::size_t>(element.Stat);
        if (stat >= std::size(UpgradedStats))
            continue;
        IStatMod mod;
        mod.Stat = UpgradedStats[stat];
        mod.Function = element.Function;
        mod.FixValue = element.FixValue;
        Stats.TryAddStatMod(mod); // stays for the tower's life
    }
    return level;
}

} // namespace QvSim
