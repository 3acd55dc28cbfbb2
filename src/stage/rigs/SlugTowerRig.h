#pragma once
#include "stage/rigs/BuildingRig.h"

// The body of a slug tower: rises while it is built, and rocks and puffs while slugs train in it.
class SlugTowerRig final : public BuildingRig
{
public:
    void StartBuildingEffect(float seconds) override { RestIn(Motions::TowerActivation, 1 / seconds); }
    void StartTrainingSlugs() { RestIn(Motions::Train); }
    void FinishTrainingSlugs() { RestIn(Motions::Stand); }
    void Update() override;

private:
    float _nextPuff = 0; // in seconds
};
