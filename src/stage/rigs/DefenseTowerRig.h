#pragma once
#include "stage/rigs/BuildingRig.h"

// The body of a defense tower: rises at its own pace, however long it is built.
class DefenseTowerRig final : public BuildingRig
{
public:
    void StartBuildingEffect(float /*seconds*/) override { RestIn(Motions::TowerDefenceIntro, 0.1f); }
};
