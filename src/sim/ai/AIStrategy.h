#pragma once
#include "base/Fixed.h"
#include "data/DesignRecords.h"
#include "data/Record.h"

#include <string>
#include <vector>

namespace QvSim
{

// What matters to a computer opponent, as weights that its tasks multiply into their urgency. A list of records says
// when which weights take over.
class AIStrategy
{
public:
    explicit AIStrategy(std::vector<Data::Record<Data::AIStrategyData>> records);

    void Update(Fixed deltaSeconds); // every frame
    // Adds to the weights, until the next frame while a later record is still to come, and else for good.
    void ModifyStrat(const Data::AIStrategyData& change);
    void ApplyOverrideStrat(const Data::AIStrategyData& weights); // takes these instead, for as long

    void PopulateStatusStrings(std::vector<std::string>& lines) const;
    void PopulateWeightStrings(std::vector<std::string>& lines) const;

    Fixed EconPriority = 1;
    Fixed UpgradePriority = 1;
    Fixed AttackPriority = 1;
    Fixed AttackTowerPriority = 1;
    Fixed AttackEconPriority = 1; // shown only: no task asks for it
    Fixed UseGorvaldAbilityPriority = 1;
    Fixed MoveGorvaldPriority = 1;

private:
    void ApplyCurrentRecord();
    void TakeWeights(const Data::AIStrategyData& record);

    std::vector<Data::Record<Data::AIStrategyData>> _records;
    std::size_t _current = 0;
    Fixed _elapsedMinutes;
    bool _isModified = false;
};

} // namespace QvSim
