#pragma once

class ArenaPlayer;
namespace QvSim
{
class BaseEntity;
class SimWorld;
} // namespace QvSim

// What the player hears of a building or site for which there is no menu now.
const char* FindTapAnswer(const QvSim::BaseEntity& tapped, const ArenaPlayer& player, QvSim::SimWorld& world);
