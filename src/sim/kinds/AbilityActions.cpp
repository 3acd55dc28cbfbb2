#include "sim/kinds/AbilityActions.h"

#include "schema/design_generated.h"

namespace QvSim
{

namespace
{
std::optional<int> Limit(int agents) // 0 for none
{
    return agents > 0 ? std::optional(agents) : std::nullopt;
}
} // namespace

AA_DespawnDI::AA_DespawnDI(const Data::AA_DespawnData& data)
    : Targets(SubjectFilterFlags::Agents, data.TargetFactions(), data.TargetConditionals()),
      Radius(data.Radius()),
      MaxAgents(Limit(data.MaxAgents()))
{
}

AA_RemoteSpawnDI::AA_RemoteSpawnDI(const Data::AA_RemoteSpawnData& data) : MaxAgents(Limit(data.MaxAgents())) {}

} // namespace QvSim
