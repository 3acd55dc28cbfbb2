#pragma once
#include "engine/animation/PlayableDirectorUtility.h"
#include "engine/scene/Component.h"

// How a unit's body moves in each of its states. Templates set it; a rig plays all that it finds on and below itself.
class ArenaUnitBodyDirectorGroup final : public Component
{
public:
    Timeline* MarchingDirector = nullptr;
    bool AdjustMarchingSpeedToUnitVelocity = true;
    float MarchingSpeedMultiplier = 1;
    PlayableDirectorSequenceConfig OnIdleDirectors;
    PlayableDirectorSequenceConfig OnAttackDirectors;
    PlayableDirectorSequenceConfig OnDeathDirectors;
    PlayableDirectorSequenceConfig OnSpawnDirectors;
    PlayableDirectorSequenceConfig OnVictoryDirectors;
};

// What is seen around the body, whatever it does.
class ArenaUnitFxDirectorGroup final : public Component
{
public:
    Timeline* NeutralDirector = nullptr; // between the others
    PlayableDirectorSequenceConfig OnHitDirectors;
    PlayableDirectorSequenceConfig OnDeathDirectors;
};
