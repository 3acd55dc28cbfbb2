#pragma once
#include "arena/camera/ICameraBoundsProvider.h"
#include "engine/container/Injectable.h"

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
