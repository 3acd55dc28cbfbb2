#pragma once
#include <cstdint>

namespace QvSim
{

class SimWorld;

// Two devices that play the same battle have the same hash after every frame. It covers every live entity (id,
// position, health, capture) and every player (energy, slugs in the pen). `FullStateHash` (BattleState.h) covers all.
std::uint64_t StateHash(SimWorld& world);

} // namespace QvSim
