#pragma once
#include "sim/commands/SimCommands.h"

// What each order does. An order that can't be carried out is refused (false) and changes nothing. Whoever only asks
// gets the same answer, and nothing changes either. The player is the one whose order it is.
namespace QvSim
{

enum class Intent { Ask, Act };

class ResourceGeyser;
class SimPlayer;
class SimWorld;
class TowerSlot;

// Whether a tower of the player's may stand on the slot, or an extractor on the geyser, whatever it costs.
bool IsOpenTo(const SimPlayer& player, const TowerSlot& slot, const SimWorld& world);
bool IsOpenTo(const SimPlayer& player, const ResourceGeyser& geyser);

// Where the slugs that he sends set out.
FixedVector2 GorvaldOrNexusPosition(const SimPlayer& player, const SimWorld& world);

bool Try(const SimCommand_BuildUnitTower& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_BuildDefenseTower& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_BuildExtractor& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_BuildWorker& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_SellSlugTower& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_SellDefenseTower& order, SimPlayer& player, SimWorld& world, Intent intent);

bool Try(const SimCommand_UpgradeSlug& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_UpgradeDefenseTower& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_UpgradeResourceNexus& order, SimPlayer& player, SimWorld& world, Intent intent);

bool Try(const SimCommand_QueueUnitToTrain& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_SpawnUnitGroup& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_SpawnSpecialUnit& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_SpawnScriptedUnit& order, SimPlayer& player, SimWorld& world, Intent intent);

bool Try(const SimCommand_UseGorvaldAbility& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_SpawnGorvald& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_MoveGorvald& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_MoveGorvaldToNexus& order, SimPlayer& player, SimWorld& world, Intent intent);

// Refused in a battle that no human may join.
bool Try(const SimCommand_SpawnNetworkPlayer& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_DespawnNetworkPlayer& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_ConvertPlayerToAI& order, SimPlayer& player, SimWorld& world, Intent intent);
bool Try(const SimCommand_RevertAIToPlayer& order, SimPlayer& player, SimWorld& world, Intent intent);

} // namespace QvSim
