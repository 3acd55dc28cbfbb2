#include "sim/components/UnitUpgrades.h"

#include "sim/kinds/ISimSlugInstanceData.h"

namespace QvSim
{

namespace
{
// By `UnitUpgradeStatType`.
constexpr StatType UpgradedStats[] = {StatType::Attack,   StatType::MaxHealth,   StatType::MoveSpeed,
                                      StatType::Cooldown, StatType::AttackRange, StatType::Defense};
} // namespace

void UnitUpgrades::Configure(const ISimSlugInstanceData& kind)
{
    _kind = &kind;
    StartOver(kind.Upgrades.Levels);
    Stats.ResetToDistilled(kind.LinkedStats);
    NumSlugsToTrain = kind.BuildAmount;
    TrainUnitSeconds.Clear();
}

void UnitUpgrades::ApplyNextUpgrade()
{
    const Level* level = NextUpgrade();
    if (!level)
        return;
    ++NumLevelsUpgraded;
    Apply(*level);
    if (OnUpgradeApplied)
        OnUpgradeApplied(NumLevelsUpgraded, *level);
}

// Begins again from rank 0: what a level has changed can't be told apart from what others have.
void UnitUpgrades::ApplyPreviousUpgrade()
{
    const int rank = NumLevelsUpgraded - 1;
    if (rank < 0)
        return;
    Configure(*_kind);
    for (; NumLevelsUpgraded < rank; ++NumLevelsUpgraded)
        Apply(*NextUpgrade());
    if (OnUpgradeApplied)
        OnUpgradeApplied(rank, *NextUpgrade());
}

void UnitUpgrades::Apply(const Level& level)
{
    for (const SlugAgentUpgradeElementDI& element : level.Elements)
        std::visit([this](const auto& kind) { Apply(kind); }, element);
}

void UnitUpgrades::Apply(const SlugUpgradeElementStatDI& element)
{
    ApplyUpgrade(element, UpgradedStats, Stats);
}

void UnitUpgrades::Apply(const SlugUpgradeElementTrainTimeDI& element)
{
    TrainUnitSeconds.TryAddMod(StatMod<Fixed>{StatFunctionType::Multiply, element.TimeMult});
}

void UnitUpgrades::Apply(const SlugUpgradeElementTrainAmountDI& element)
{
    NumSlugsToTrain = element.TotalTrainAmount;
}

} // namespace QvSim
