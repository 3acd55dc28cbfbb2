#pragma once
#include "ScriptedPlayer.h"

// Looks at the battle as somebody would who likes to win: builds against what the enemy has, meets whoever comes near,
// takes geysers and slots, and attacks when it is the stronger one.
class ThoughtfulPlayer final : public ScriptedPlayer
{
public:
    using ScriptedPlayer::ScriptedPlayer;

private:
    Fixed SecondsToNextOrder() override { return 2 + Fixed::Ratio(Below(20), 10); }
    void Act() override;
    // Each gives an order and says so, or finds nothing to do.
    bool Defend();
    bool Build();
    bool BuildDefense(const QvSim::TowerSlot& slot);
    bool ImproveIncome();
    bool Capture();
    bool Attack();
    bool ImproveTower();
    bool Train(int energyToKeep);
    bool CastAtCrowd(FixedVector2 place);

    const QvSim::UnitAgent* FindThreat();
    const QvSim::UnitAgent* FindFoeOfOurSlugs();
    const QvSim::ISimSlugInstanceData* FindBestKind();

    Fixed _capturedAt = -100;
};
