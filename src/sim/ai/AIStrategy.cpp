/*
 * Keeps the current weights and changes them as time passes. Update moves on to the next record
 * when its minute has come, and otherwise puts the current record's weights back if ModifyStrat or
 * ApplyOverrideStrat has touched them. Those two set _isModified, and ApplyCurrentRecord clears
 * it.
 */
#include "sim/ai/AIStrategy.h"

#include "base/Text.h"
#include "schema/design_generated.h"

#include <charconv>
#include <iterator>
#include <utility>

namespace QvSim
{

namespace
{
// Pairs a weight with its getter in the record. Setting and adding both walk this table, so a
// weight left out would ignore the records.
constexpr std::pair<Fixed AIStrategy::*, float (Data::AIStrategyData::*)() const> Weights[] = {
    {&AIStrategy::EconPriority, &Data::AIStrategyData::EconPriority},
    {&AIStrategy::UpgradePriority, &Data::AIStrategyData::UpgradePriority},
    {&AIStrategy::AttackPriority, &Data::AIStrategyData::AttackPriority},
    {&AIStrategy::AttackTowerPriority, &Data::AIStrategyData::AttackTowerPriority},
    {&AIStrategy::AttackEconPriority, &Data::AIStrategyData::AttackEconPriority},
    {&AIStrategy::UseGorvaldAbilityPriority, &Data::AIStrategyData::UseGorvaldAbilityPriority},
    {&AIStrategy::MoveGorvaldPriority, &Data::AIStrategyData::MoveGorvaldPriority},
};

std::string TwoDecimals(Fixed value)
{
    char text[16];
    // to_chars writes no terminating zero, so the string is made from the two ends.
    return {text, std::to_chars(text, std::end(text), value.ToDouble(), std::chars_format::fixed, 2).ptr};
}
} // namespace

AIStrategy::AIStrategy(std::vector<Data::Record<Data::AIStrategyData>> records) : _records(std::move(records))
{
    // Without records the weights keep their default of 1.
    if (!_records.empty())
        ApplyCurrentRecord();
}

void AIStrategy::Update(Fixed deltaSeconds)
{
    _elapsedMinutes += deltaSeconds / 60;
    // Written as a sum because size() - 1 would wrap round for an empty list.
    if (_current + 1 >= _records.size())
        return;
    // Moves on by one record per call: if the next two are both overdue, the second of them waits
    // for the following update.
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
    TakeWeights(*_records[_current]);
}

void AIStrategy::ApplyOverrideStrat(const Data::AIStrategyData& weights)
{
    _isModified = true;
    TakeWeights(weights);
}

void AIStrategy::TakeWeights(const Data::AIStrategyData& record)
{
    for (const auto& [weight, value] : Weights)
        this->*weight = Fixed((record.*value)());
}

void AIStrategy::ModifyStrat(const Data::AIStrategyData& change)
{
    _isModified = true;
    // Changes add up: a weight of 1 changed twice by 0.5 becomes 2.
    for (const auto& [weight, value] : Weights)
        this->*weight += Fixed((change.*value)());
}

void AIStrategy::PopulateStatusStrings(std::vector<std::string>& lines) const
{
    lines.push_back(Format("StratIndex: {0}", _current));
    PopulateWeightStrings(lines);
}

void AIStrategy::PopulateWeightStrings(std::vector<std::string>& lines) const
{
    lines.push_back("EconPriority: " + TwoDecimals(EconPriority));
    lines.push_back("UpgradePriority: " + TwoDecimals(UpgradePriority));
    lines.push_back("AttackTowerPriority: " + TwoDecimals(AttackTowerPriority));
    lines.push_back("AttackEconPriority: " + TwoDecimals(AttackEconPriority));
}

} // namespace QvSim
