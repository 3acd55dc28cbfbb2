#pragma once
#include "sim/ai/ISimAI.h"
#include "sim/players/EncounterSetup.h"

#include <memory>

namespace QvSim
{

// The computer opponent that a set-up asks for.
std::unique_ptr<ISimAI> MakeOpponent(const EncounterSetup::AISetup& setup);

} // namespace QvSim
