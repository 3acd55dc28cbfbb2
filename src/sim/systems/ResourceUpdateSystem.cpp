#include "sim/systems/ResourceUpdateSystem.h"

#include "sim/managers/NexusManager.h"
#include "sim/managers/ResourceExtractorManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void ResourceUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    for (ResourceGeyser& geyser : World.Managers.ResourceGeysers->Table.Active())
        geyser.UpdateCapture(deltaSeconds);
    for (ResourceExtractor& extractor : World.Managers.ResourceExtractors->Table.Active())
        extractor.Update(deltaSeconds);
    for (Nexus& nexus : World.Managers.Nexus->Table.Active())
        nexus.Update(deltaSeconds);
}

} // namespace QvSim
