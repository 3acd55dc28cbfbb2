#pragma once

namespace QvSim
{
class SimPlayer;
class SimWorld;
} // namespace QvSim

// What would have helped this player most, as the lost battle stands now.
const char* FindDefeatHint(const QvSim::SimPlayer& player, const QvSim::SimWorld& world);
