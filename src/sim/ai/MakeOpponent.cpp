#include "sim/ai/MakeOpponent.h"

namespace QvSim
{

// There are no opponents yet: the player is there and does nothing.
std::unique_ptr<ISimAI> MakeOpponent(const EncounterSetup::AISetup&)
{
    return nullptr;
}

} // namespace QvSim
