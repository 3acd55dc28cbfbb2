#include "spare/sim/ResourcePatchUpdateSystem.h"

#include "sim/managers/ResourcePatchManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void ResourcePatchUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    for (ResourcePatch& patch : World.Managers.ResourcePatches->Table.Active())
        patch.Update(deltaSeconds);
}

} // namespace QvSim
