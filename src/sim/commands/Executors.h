#pragma once
#include "sim/commands/SimCommands.h"

// What each order does. An order that can't be carried out is refused (false) and changes nothing; energy is always
// spent last. The player is the one whose order it is.
namespace QvSim
{

class SimPlayer;
class SimWorld;

bool Execute(const SimCommand_BuildUnitTower& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_BuildDefenseTower& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_BuildExtractor& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_BuildWorker& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_SellSlugTower& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_SellDefenseTower& order, SimPlayer& player, SimWorld& world);

bool Execute(const SimCommand_UpgradeSlug& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_UpgradeDefenseTower& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_UpgradeResourceNexus& order, SimPlayer& player, SimWorld& world);

bool Execute(const SimCommand_QueueUnitToTrain& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_SpawnUnitGroup& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_SpawnSpecialUnit& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_SpawnScriptedUnit& order, SimPlayer& player, SimWorld& world);

bool Execute(const SimCommand_UseGorvaldAbility& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_SpawnGorvald& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_MoveGorvald& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_MoveGorvaldToNexus& order, SimPlayer& player, SimWorld& world);

// Refused in a battle whose host has no network players.
bool Execute(const SimCommand_SpawnNetworkPlayer& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_DespawnNetworkPlayer& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_ConvertPlayerToAI& order, SimPlayer& player, SimWorld& world);
bool Execute(const SimCommand_RevertAIToPlayer& order, SimPlayer& player, SimWorld& world);

} // namespace QvSim
