#pragma once
#include "data/Record.h"
#include "encounters/ArenaEncounterSetup.h"

class IHubFocusable;
class SceneObject;
namespace Data
{
struct WorldZoneData;
}

// Lets the player choose a team against those who wait in a zone, and leads into the battle, which counts for it.
void ChooseTeamForZone(const SceneObject& near, Data::Record<Data::WorldZoneData> zone, ArenaEncounterSetup encounter,
                       IHubFocusable* focusable = nullptr);
