#include "sim/systems/SlugMovementSystem.h"

#include "sim/managers/UnitAgentManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void SlugMovementSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    for (UnitAgent& slug : World.Managers.Units->ActiveSlugs()) {
        slug.Position += slug.Movement.CurrentVelocity * deltaSeconds;
        slug.Movement.CurrentVelocity = {};
    }
}

} // namespace QvSim
