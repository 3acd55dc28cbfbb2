#include "sim/managers/GameManagers.h"

#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/DefenseTowerManager.h"
#include "sim/managers/EffectDispenserManager.h"
#include "sim/managers/GorvaldAreaManager.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/managers/NexusManager.h"
#include "sim/managers/ProjectileManager.h"
#include "sim/managers/ResourceExtractorManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/ResourcePatchManager.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/managers/TeamManager.h"
#include "sim/managers/UnitAgentManager.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/managers/WaypointManager.h"
#include "sim/managers/WorkerAgentManager.h"

namespace QvSim
{

GameManagers::GameManagers() = default;
GameManagers::~GameManagers() = default;

} // namespace QvSim
