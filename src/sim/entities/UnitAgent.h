#pragma once
#include "data/Damage.h"
#include "sim/components/Destructible.h"
#include "sim/components/UnitAbilities.h"
#include "sim/components/WalkMovement.h"
#include "sim/effects/AppliedStatusEffects.h"
#include "sim/entities/BaseEntity.h"
#include "sim/pathing/UnitNavigation.h"
#include "sim/state/State.h"
#include "sim/stats/SlugStats.h"

#include <optional>

namespace QvSim
{

class UnitAgent;
class UnitGroup;
struct ISimSlugInstanceData;
template <class T>
class PriorityCombiner;

enum class UnitAliveState { Alive, Dead, Recycling };
enum class UnitSpawnReason { BaseSpawn, Teleport };
enum class UnitDespawnReason { None, Teleport };

class IUnitListener
{
public:
    virtual ~IUnitListener() = default;
    virtual void UsedAbility(UnitAgent& unit, const SlugAbility& ability, FixedVector2 targetPosition) = 0;
    virtual void TookDamage(UnitAgent& unit, const Damage& damage, int newHealth, EntityRef area) = 0;
    virtual void Despawned(UnitAgent& unit, UnitDespawnReason reason) = 0;
    virtual void ReadyToDie(UnitAgent& unit) = 0;
    virtual void AddedStatusEffect(UnitAgent& unit, const StatusEffect& effect) = 0;
    virtual void RemovedStatusEffect(UnitAgent& unit, const StatusEffect& effect) = 0;
};

// A slug, the small fighter of the battle. It walks its way, chases what its abilities find or who last hit it, and
// takes over slots and geysers by standing there. Once dead it lies around for two seconds, and still draws fire.
class UnitAgent final : public ListenableEntity<IUnitListener>, public IDestructibleEntity, public IStatusEffectable
{
public:
    static constexpr std::uint16_t TypeId = 10;
    static constexpr int PoolSize = 256;

    UnitAgent(const Nav::GridLayer& baseLayer, Nav::PathFinder& pathFinder); // the path finder is shared by all slugs

    // Coming to life takes these three in this order; the last is called by the group.
    void Configure(const ISimSlugInstanceData& data, const SlugStats& stats, int rank, SimPlayer& owner,
                   SimWorld& world);
    void JoinGroup(UnitGroup& group);
    // Walks to the primary destination first, if there is one, and captures what is there before it goes on. The way
    // leads from the start, which all who set out together have in common, and the slug joins it where it is nearest.
    void SetStartingNavigation(FixedVector2 start, FixedVector2 ultimateDestination,
                               std::optional<FixedVector2> primaryDestination = {}, EntityRef capturableTarget = {});

    // Once a frame, in three passes over all slugs.
    void UpdateMovement(Fixed deltaSeconds);
    void UpdateAttack(Fixed deltaSeconds);
    void UpdateDeath(Fixed deltaSeconds);

    void WalkToTargetPosition(FixedVector2 position);
    void InvalidatePrimaryDestination(); // goes on to the next one

    void TakeDamage(Damage damage, const UnitAgent* origin = nullptr);
    void TakeStatusEffectDamage(const Damage& damage, EntityRef source) override;
    StatModHandle TryAddStatMod(const IStatMod& mod) override { return Stats.TryAddStatMod(mod); }
    void Kill();
    void Despawn(UnitDespawnReason reason); // leaves the field alive
    void UsedAbility(const SlugAbility& ability, FixedVector2 targetPosition);

    OwnerInfo Owner() const override { return _owner; }
    IDestructibleEntity* AsDestructible() override { return this; }
    void OnDestroy() override;

    const ISimSlugInstanceData* Data = nullptr;
    int Rank = 0; // the one it was trained at
    QvSim::UnitAliveState UnitAliveState = UnitAliveState::Alive;
    SlugStats Stats;
    UnitAbilities Abilities;
    AppliedStatusEffects StatusEffects;
    WalkMovement Movement;
    Nav::UnitNavigation Navigation;
    Fixed Threat;                                    // to computer opponents
    std::optional<FixedVector2> EnemyTargetPosition; // where it chased somebody to in this frame
    bool ReachedDestination = false;                 // the primary one

    // For who asks; neither steers or slows it. Where its group and its abilities wish it to be, and how fast it would
    // walk in step with its group.
    PriorityCombiner<FixedVector2> MovementPriority() const;
    struct ModulatedMovement {
        const FixDynamicStat& MoveStat;
        Fixed MoveSpeedCap;
        Fixed CurrentMaxMoveSpeed() const { return Min(MoveStat.CombinedValue(), MoveSpeedCap); }
    };
    ModulatedMovement MoveSpeed() const;

private:
    void Chase(Fixed speed);
    void FollowPath(Fixed speed, Fixed deltaSeconds);
    void StandWithoutPath(Fixed deltaSeconds);
    void PlotStraightPath(FixedVector2 start, FixedVector2 destination);
    void HelpToCapture(BaseEntity& target, FixedVector2 from, Fixed deltaSeconds);
    bool IsDoneWith(BaseEntity& target) const;
    void DropTemporaryTarget();
    void ForgetOrders();

    OwnerInfo _owner;
    SimWorld* _world = nullptr;
    UnitGroup* _group = nullptr;
    Fixed _dyingSeconds;
    EntityRef _hurtingArea; // only while it hurts or heals this slug

    std::optional<FixedVector2> _temporaryTarget; // where the slug stood that last hit this one
    Fixed _temporaryTargetSeconds;

    std::optional<FixedVector2> _primaryDestination;
    FixedVector2 _ultimateDestination;
    EntityRef _capturableTarget;
    std::size_t _nextPatrolPoint = 1; // of the group's route
    bool _hasNoWay = false;           // to where it should go
    Fixed _secondsToReplan;           // then

public:
    using State =
        StateAfter<IDestructibleEntity, &UnitAgent::Data, &UnitAgent::Rank, &UnitAgent::UnitAliveState,
                   &UnitAgent::Stats, &UnitAgent::Abilities, &UnitAgent::StatusEffects, &UnitAgent::Movement,
                   &UnitAgent::Navigation, &UnitAgent::EnemyTargetPosition, &UnitAgent::ReachedDestination,
                   &UnitAgent::_owner, &UnitAgent::_group, &UnitAgent::_dyingSeconds, &UnitAgent::_temporaryTarget,
                   &UnitAgent::_temporaryTargetSeconds, &UnitAgent::_primaryDestination,
                   &UnitAgent::_ultimateDestination, &UnitAgent::_capturableTarget, &UnitAgent::_nextPatrolPoint,
                   &UnitAgent::_hasNoWay, &UnitAgent::_secondsToReplan>;
};

} // namespace QvSim
