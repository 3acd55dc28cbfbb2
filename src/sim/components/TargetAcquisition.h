#pragma once
#include "base/FixedVector2.h"
#include "sim/entities/EntityRef.h"
#include "sim/kinds/Targeting.h"
#include "sim/players/FactionSpecifier.h"
#include "sim/state/State.h"

#include <optional>

namespace QvSim
{

class BaseEntity;
class SimWorld;

// Finds what an ability fires at: keeps its target while that lives and stays in range, or else takes the nearest of
// the wanted kinds. Slugs come first, then towers, Gorvalds, and last extractors and the nexus.
class TargetAcquisition
{
public:
    struct Config {
        QvSim::FactionSpecifier FactionSpecifier;
        SubjectFilterFlags SubjectFlags{};
        TargetConditionalFilterFlags ConditionalFlags{};
        bool ActivelyReacquireTarget = false; // looks for the nearest one every frame

        Config() = default;
        Config(TeamNumber team, const Targeting& targets, bool activelyReacquireTarget = false)
            : FactionSpecifier{team, targets.Factions},
              SubjectFlags(targets.Subjects),
              ConditionalFlags(targets.Conditionals),
              ActivelyReacquireTarget(activelyReacquireTarget)
        {
        }
    };

    void Configure(const Config& config, BaseEntity& owner, SimWorld& world); // the owner can be hurt itself
    // Once a frame, before the ability decides whether to fire. Ranges follow stats, so they are given each time.
    void Update(Fixed acquireRange);
    void ClearTarget();

    EntityRef TargetEntity;
    std::optional<FixedVector2> TargetPosition; // at the last update
    bool IsTargetSelf = false;

    bool HasTarget() const { return static_cast<bool>(TargetEntity); }
    bool IsTargetEnemy() const; // a foe of the owner's team, not merely no friend
    Fixed TargetCollisionRadius() const { return _targetCollisionRadius; }

private:
    bool Wants(SubjectFilterFlags subject) const { return (_config.SubjectFlags & subject) != SubjectFilterFlags{}; }
    BaseEntity* FindTarget(Fixed range) const;

    Config _config;
    BaseEntity* _owner = nullptr;
    SimWorld* _world = nullptr;
    Fixed _targetCollisionRadius;

public:
    using State = StateOf<&TargetAcquisition::TargetEntity>;
};

} // namespace QvSim
