#pragma once
#include "engine/animation/PlayableDirectorUtility.h"
#include "engine/scene/Component.h"

// How a Gorvald's body moves in each of its states. Templates set it; a rig plays all that it finds on and below
// itself.
class ArenaGorvaldBodyDirectorGroup final : public Component
{
public:
    enum class SpecialSequenceCategory { None, Appear, Disappear, UseAbility, TakingDamage };
    enum class DisappearType { BeginningTeleport, Destroyed };
    struct SpecialSequenceConfig {
        SpecialSequenceCategory Category = SpecialSequenceCategory::None; // takes the place of its usual sequence,
        DisappearType Disappear{};                                        // when it disappears so
        PlayableDirectorSequenceConfig DirectorSequenceConfig;
    };

    Timeline* IdleDirector = nullptr;
    PlayableDirectorSequenceConfig AppearDirectors;
    PlayableDirectorSequenceConfig DisappearDirectors;
    PlayableDirectorSequenceConfig UseAbilityDirectors;
    PlayableDirectorSequenceConfig TakingDamageDirectors;
    std::vector<SpecialSequenceConfig> SpecialDirectors;
};

// What is seen around the body, whatever it does.
class ArenaGorvaldFxDirectorGroup final : public Component
{
public:
    Timeline* NeutralDirector = nullptr; // between the others
    PlayableDirectorSequenceConfig TakingDamageDirectors;
};
