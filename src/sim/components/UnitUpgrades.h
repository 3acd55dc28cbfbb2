#pragma once
#include "sim/components/UpgradeProgress.h"
#include "sim/kinds/SlugAgentUpgradesDI.h"
#include "sim/state/State.h"
#include "sim/stats/SlugStats.h"

#include <functional>

namespace QvSim
{

struct ISimSlugInstanceData;

// How far a slug kind has been researched, and the stats that its slugs get for it. Each player has one for each kind
// of the loadout, and each slug tower one of its own.
class UnitUpgrades : public UpgradeProgress<SlugAgentUpgradeLevelDI>
{
public:
    std::function<void(int newRank, const Level& upgrade)> OnUpgradeApplied;

    void Configure(const ISimSlugInstanceData& kind); // back to rank 0
    void ApplyNextUpgrade();                          // does nothing at the last rank
    void ApplyPreviousUpgrade();                      // takes the last one back; does nothing at rank 0

    SlugStats Stats;

    // Researched too, but training goes by the slug kind alone.
    int NumSlugsToTrain = 1;
    FixDynamicStat TrainUnitSeconds{StatType::Cooldown};

private:
    void Apply(const Level& level);
    void Apply(const SlugUpgradeElementStatDI& element);
    void Apply(const SlugUpgradeElementTrainTimeDI& element);
    void Apply(const SlugUpgradeElementTrainAmountDI& element);

    const ISimSlugInstanceData* _kind = nullptr;

public:
    using State = StateAfter<UpgradeProgress<SlugAgentUpgradeLevelDI>, &UnitUpgrades::Stats,
                             &UnitUpgrades::NumSlugsToTrain, &UnitUpgrades::TrainUnitSeconds>;
};

} // namespace QvSim
