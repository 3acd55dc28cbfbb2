#pragma once
#include <string>

class ArenaCommandInterface;
namespace QvSim
{
class SimWorld;
class TowerSlot;
} // namespace QvSim

// Orders a tower of the loadout, slug or defense, for a slot. What stands there is sold first, but only when the new
// one exists and can be paid. Answers whether it was ordered.
bool OrderTower(ArenaCommandInterface& commands, QvSim::SimWorld& world, const QvSim::TowerSlot& slot,
                const std::string& kind);

std::string KindOfTowerOn(QvSim::SimWorld& world, const QvSim::TowerSlot& slot); // empty: none stands there
