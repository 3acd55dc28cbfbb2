#include "sim/ai/AIStrategy.h"

#include "base/Text.h"

#include <utility>

namespace QvSim
{

namespace
{

constexpr std::pair<Fixed AIStrategy::*, float (Data::AIStrategyData::*)() const> Weights[] = {
    {&AIStrategy::EconPriority, &Data::AIStrategyData::EconPriority},
    {&AIStrategy::UpgradePriority, &Data::AIStrategyData::UpgradePriority},
    {&AIStrategy::AttackPriority, &Data::AIStrategyData::AttackPriority},
    {&AIStrategy::AttackTowerPriority, &Data::AIStrategyData::AttackTowerPriority},
    {&AIStrategy::AttackEconPriority, &Data::AIStrategyData::AttackEconPriority},
    {&AIStrategy::UseGorvaldAbilityPriority, &Data::AIStrategyData::UseGorvaldAbilityPriority},
    {&AIStrategy::MoveGorvaldPriority, &Data::AIStrategyData::MoveGorvaldPriority},
};

} // namespace

AIStrategy::AIStrategy(std::vector<Data::Record<Data::AIStrategyData>> records) : _records(std::move(records))
{
    if (!_records.empty())
        ApplyCurrentRecord();
}

void AIStrategy::Update(Fixed deltaSeconds)
{
    _elapsedMinutes += deltaSeconds / 60;
    if (_current + 1 >= _records.size())
        return;
    if (_elapsedMinutes >= Fixed(_records[_current + 1]->MinutesUntilStart())) {
        ++_current;
        ApplyCurrentRecord();
    } else if (_isModified) {
        ApplyCurrentRecord();
    }
}

void AIStrategy::ApplyCurrentRecord()
{
    _isModified = false;
    for (const auto& [weight, value] : Weights)
        this->*weight = Fixed(((*_records[_current]).*value)());
}

void AIStrategy::ModifyStrat(const Data::AIStrategyData& change)
{
    _isModified = true;
    for (const auto& [weight, value] : Weights)
        this->*weight += Fixed((change.*value)());
}

void AIStrategy::PopulateStatusStrings(std::vector<std::string>& lines) const
{
    lines.push_back(Format("StratIndex: {0}", _current));
    lines.push_back(Format("EconPriority: {0}", EconPriority));
    lines.push_back(Format("UpgradePriority: {0}", UpgradePriority));
    lines.push_back(Format("AttackTowerPriority: {0}", AttackTowerPriority));
    lines.push_back(Format("AttackEconPriority: {0}", AttackEconPriority));
}

} // namespace QvSim
