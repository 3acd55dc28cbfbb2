#pragma once
#include "stage/rigs/BuildingRig.h"

// The body of an extractor: rises while it is built, and never stands still after that.
class ResourceExtractorRig final : public BuildingRig
{
public:
    void StartBuildingEffect(float seconds) override { RestIn(Motions::TowerActivation, 1 / seconds); }
    void StartDrilling() { RestIn(Motions::Train); }
};
