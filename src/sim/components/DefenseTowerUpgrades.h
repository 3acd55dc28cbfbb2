#pragma once
#include "sim/kinds/DefenseTowerStats.h"
#include "sim/kinds/DefenseTowerUpgradesDI.h"

namespace QvSim
{

struct ISimBuildingInstanceData;

// The stats of one defense tower, and how far it was upgraded.
class DefenseTowerUpgrades
{
public:
    void Configure(const ISimBuildingInstanceData& kind);

    DefenseTowerStats Stats;
    int NumLevelsUpgraded = 0;
    int NumUpgradeLevelsRemaining() const;
    bool HasUpgradeLevelsRemaining() const { return NumUpgradeLevelsRemaining() > 0; }
    const DefenseTowerUpgradeLevelDI* NextUpgrade() const; // none when all are reached

    const DefenseTowerUpgradeLevelDI* ApplyNextUpgrade(); // the level that was reached, if there was one left

private:
    const DefenseTowerUpgradesDI* _upgrades = nullptr;
};

} // namespace QvSim
