#pragma once
#include "sim/state/State.h"
#include "sim/stats/DynamicStatBag.h"

#include <span>

namespace QvSim
{

// How far something has been upgraded, of all the levels that there are for it.
template <class T>
class UpgradeProgress
{
public:
    using Level = T;

    int NumLevelsUpgraded = 0; // the rank
    int NumUpgradeLevelsRemaining() const { return static_cast<int>(_levels.size()) - NumLevelsUpgraded; }
    bool HasUpgradeLevelsRemaining() const { return NumUpgradeLevelsRemaining() > 0; }
    const Level* NextUpgrade() const // none at the last rank
    {
        return HasUpgradeLevelsRemaining() ? &_levels[NumLevelsUpgraded] : nullptr;
    }

protected:
    void StartOver(std::span<const Level> levels) // these have to outlive it
    {
        _levels = levels;
        NumLevelsUpgraded = 0;
    }

private:
    std::span<const Level> _levels;

public:
    using State = StateOf<&UpgradeProgress::NumLevelsUpgraded>;
};

// Changes a stat as an upgrade says, for good. Each kind of upgrade has its own list of the stats that it may name.
template <class Element, std::size_t Count>
void ApplyUpgrade(const Element& element, const StatType (&stats)[Count], DynamicStatBag& bag)
{
    const auto stat = static_cast<std::size_t>(element.Stat);
    if (stat < Count)
        bag.TryAddStatMod({.Stat = stats[stat], .Function = element.Function, .FixValue = element.FixValue});
}

} // namespace QvSim
