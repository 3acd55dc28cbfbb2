#include "sim/components/UnitUpgrades.h"

#include "sim/kinds/ISimSlugInstanceData.h"

namespace QvSim
{

void UnitUpgrades::Configure(const ISimSlugInstanceData& kind)
{
    _kind = &kind;
    NumLevelsUpgraded = 0;
    Stats.ResetToDistilled(kind.LinkedStats);
    NumSlugsToTrain = kind.BuildAmount;
    TrainUnitSeconds.Clear();
}

int UnitUpgrades::NumUpgradeLevelsRemaining() const
{
    return static_cast<int>(_kind->Upgrades.Levels.size()) - NumLevelsUpgraded;
}

const SlugAgentUpgradeLevelDI* UnitUpgrades::NextUpgrade() const
{
    return HasUpgradeLevelsRemaining() ? &_kind->Upgrades.Levels[static_cast<std::size_t>(NumLevelsUpgraded)] : nullptr;
}

void UnitUpgrades::ApplyNextUpgrade()
{
    const SlugAgentUpgradeLevelDI* level = NextUpgrade();
    if (!level)
        return;
    ++NumLevelsUpgraded;
    for (const SlugAgentUpgradeElementDI& element : level->Elements)
        std::visit([this](const auto& kind) { Apply(kind); }, element);
    if (OnUpgradeApplied)
        OnUpgradeApplied(NumLevelsUpgraded, *level);
}

void UnitUpgrades::Apply(const SlugUpgradeElementStatDI& element)
{
    const StatMod<Fixed> change{element.Function, element.FixValue};
    switch (element.Stat) {
    case UnitUpgradeStatType::Attack:
        Stats.Attack.TryAddMod(change);
        break;
    case UnitUpgradeStatType::Health:
        Stats.MaxHealth.TryAddMod(change);
        break;
    case UnitUpgradeStatType::MoveSpeed:
        Stats.MoveSpeed.TryAddMod(change);
        break;
    case UnitUpgradeStatType::Cooldown:
        Stats.CooldownSeconds.TryAddMod(change);
        break;
    case UnitUpgradeStatType::AttackRange:
        Stats.AttackRange.TryAddMod(change);
        break;
    case UnitUpgradeStatType::Defense:
        Stats.Defense.TryAddMod(change);
        break;
    }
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
