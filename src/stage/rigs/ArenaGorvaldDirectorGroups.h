#pragma once
#include "engine/animation/PlayableDirectorUtility.h"
#include "engine/scene/Component.h"

// How a Gorvald's body moves in each of its states. Templates set it; a rig plays all that it finds on and below
// itself.
class ArenaGorvaldBodyDirectorGroup final : public Component
{
public:
    enum class DisappearType { BeginningTeleport, Destroyed };
    struct SpecialSequenceConfig {
        DisappearType Disappear; // for this one, in place of the usual
        PlayableDirectorSequenceConfig DirectorSequenceConfig;
    };

    Timeline* IdleDirector = nullptr;
    PlayableDirectorSequenceConfig AppearDirectors;
    PlayableDirectorSequenceConfig DisappearDirectors;
    PlayableDirectorSequenceConfig UseAbilityDirectors;
    PlayableDirectorSequenceConfig TakingDamageDirectors;
    std::vector<SpecialSequenceConfig> SpecialDirectors;
};
