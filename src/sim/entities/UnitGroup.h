#pragma once
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"

#include <optional>
#include <span>
#include <vector>

namespace QvSim
{

class SimWorld;
class UnitAgent;

namespace Nav
{
class UnitNavigation;
} // namespace Nav

enum class ScriptedUnitBehaviourType : std::int32_t { Normal, Idle, Guard, Patrol };

// Where a group goes first: a place, or something to capture.
struct WaypointTarget {
    FixedVector2 Position;
    EntityRef CapturableEntity;

    static WaypointTarget CreatePosition(FixedVector2 position) { return {position, {}}; }
    static WaypointTarget CreateCapturable(EntityRef entity) { return {{}, entity}; }
};

// The slugs that a player sends together. The group puts them on rings around its spawn point and gives them their
// ways; then each walks by itself. Its position is the middle of its members.
class UnitGroup final : public BaseEntity
{
public:
    static constexpr std::uint16_t TypeId = 50;
    static constexpr int PoolSize = 64;

    UnitGroup();
    void Configure(SimPlayer& owner, SimWorld& world);
    void AddAgent(UnitAgent& unit); // by the slug itself, when it joins
    void RemoveAgent(const UnitAgent& unit);

    // One of these once all members have joined: puts them on their places and sends them out, or lets them stay.
    void SpawnWithWaypoint(FixedVector2 spawn, const WaypointTarget& waypoint, FixedVector2 destination);
    void SpawnNormal(FixedVector2 spawn, FixedVector2 destination);
    void SpawnIdling(FixedVector2 spawn, FixedVector2 destination); // sets off once it has met an enemy
    void SpawnGuarding(FixedVector2 spawn);
    void SpawnToPatrol(std::span<const FixedVector2> points); // at least one: around the first, towards the second
    void SpawnWithDirection(FixedVector2 spawn, FixedVector2 forward);

    void Update(); // once a frame, before any slug moves

    OwnerInfo Owner() const override { return OwnerInfo(_owner); }
    ScriptedUnitBehaviourType GroupBehaviour = ScriptedUnitBehaviourType::Normal;
    FixedVector2 ForwardDirection;
    bool HasTarget = false; // at least one of them chases somebody

    // Those with the shortest attack range first, the dead too until they are recycled.
    const std::vector<UnitAgent*>& Members() const { return _members; }
    int Count() const { return static_cast<int>(_members.size()); }
    std::span<const FixedVector2> PatrolPoints() const { return _patrolPoints; }
    Fixed Threat() const;
    Fixed MaxSpeed() const;                                // of the slowest; slows nobody
    const Nav::UnitNavigation* GetNavPathFromUnit() const; // of the first member; none without members
    bool ContainsUnitTargetingPosition(FixedVector2 position, Fixed radius) const;
    // The last point of the members' paths, one after the other, that lies farther than that from the place, in steps
    // along X and Y. What several paths have in common counts for the first of them.
    std::optional<FixedVector2> FindLastNavPosition(FixedVector2 place, Fixed distance) const;
    FixedVector2 GetNearestWalkablePosition(FixedVector2 position) const;

private:
    template <class Send>
    void Place(FixedVector2 spawn, Send send);
    bool IsTaken(FixedVector2 point) const;
    void WakeUp();
    void MoveCenter();

    SimPlayer* _owner = nullptr;
    SimWorld* _world = nullptr;
    std::vector<UnitAgent*> _members;
    bool _hadTarget = false;
    FixedVector2 _ultimateDestination;
    std::vector<FixedVector2> _patrolPoints;

public:
    using State = StateOf<&UnitGroup::GroupBehaviour, &UnitGroup::ForwardDirection, &UnitGroup::_owner,
                          &UnitGroup::_members, &UnitGroup::HasTarget, &UnitGroup::_hadTarget,
                          &UnitGroup::_ultimateDestination, &UnitGroup::_patrolPoints>;
};

} // namespace QvSim
