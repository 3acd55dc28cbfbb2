#pragma once
#include "base/Fixed.h"

namespace QvSim
{

class SimPlayer;
class SimWorld;

// A computer opponent. It reads the battle, and acts through its player's command queue alone.
class ISimAI
{
public:
    virtual ~ISimAI() = default;
    virtual void Initialize(SimWorld& world, SimPlayer& player) = 0;
    virtual void Update(Fixed deltaSeconds) = 0;
};

} // namespace QvSim
