#pragma once
#include "sim/components/SlugAbility.h"
#include "sim/state/State.h"

#include <array>
#include <optional>
#include <span>

namespace QvSim
{

struct ISimSlugInstanceData;

// All abilities of a slug. They share a pause after each use, and tell the slug whom to chase.
class UnitAbilities
{
public:
    static constexpr std::size_t MaxAbilities = 4;

    explicit UnitAbilities(UnitAgent& unit) : _unit(unit) {}

    void Configure(const ISimSlugInstanceData& kind, SimWorld& world); // throws when the kind has too many
    void Update(Fixed deltaSeconds);

    // The first ability that holds an enemy decides, even when a later one holds a nearer one.
    EntityRef EnemyTarget;
    std::optional<FixedVector2> EnemyTargetPosition;
    bool InFireRangeOfEnemyTarget = false;
    bool HasEnemyTarget() const { return static_cast<bool>(EnemyTarget); }

    Fixed Threat;
    Fixed CurrentGlobalCooldown;
    std::span<const SlugAbility> All() const { return std::span(_pool).first(_count); }

private:
    void ForgetEnemy();

    UnitAgent& _unit;
    std::array<SlugAbility, MaxAbilities> _pool;
    std::size_t _count = 0;

public:
    using State = StateOf<&UnitAbilities::CurrentGlobalCooldown, &UnitAbilities::All>; // its enemy follows
};

} // namespace QvSim
