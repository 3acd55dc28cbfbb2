#pragma once
#include "engine/container/Injectable.h"
#include "stage/camera/ICameraBoundsProvider.h"

namespace QvSim
{
class SimWorld;
}

// The whole map of the battle.
class ArenaCameraBounds final : public Injectable, public ICameraBoundsProvider
{
public:
    void Inject(Container& services) override;
    Box Bounds() const override;

private:
    const QvSim::SimWorld* _world = nullptr;
};
