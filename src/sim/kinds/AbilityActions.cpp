#include "sim/kinds/AbilityActions.h"

#include "schema/design_generated.h"

namespace QvSim
{

AA_DespawnDI::AA_DespawnDI(const Data::AA_DespawnData& data)
    : Targets(SubjectFilterFlags::Agents, data.TargetFactions(), data.TargetConditionals()), Radius(data.Radius())
{
    if (data.MaxAgents() > 0)
        MaxAgents = data.MaxAgents();
}

} // namespace QvSim
