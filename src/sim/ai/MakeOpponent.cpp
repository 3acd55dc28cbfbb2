#include "sim/ai/MakeOpponent.h"

#include "sim/ai/AutonomousAIv1.h"

namespace QvSim
{

std::unique_ptr<ISimAI> MakeOpponent(const EncounterSetup::AISetup& setup)
{
    return std::make_unique<AutonomousAIv1>(setup);
}

} // namespace QvSim
