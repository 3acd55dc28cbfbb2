#include "sim/entities/UnitGroup.h"

#include "sim/entities/UnitAgent.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/world/SimWorld.h"

#include <algorithm>
#include <ranges>

namespace QvSim
{

namespace
{
// How much closer than a slug's whole width the rings stand.
constexpr Fixed FormationSpacing = Fixed::Ratio(2, 3);
} // namespace

UnitGroup::UnitGroup()
{
    _members.reserve(UnitAgent::PoolSize);
}

void UnitGroup::Configure(SimPlayer& owner, SimWorld& world)
{
    _owner = &owner;
    _world = &world;
    _members.clear();
    HasTarget = false;
    _hadTarget = false;
    _patrolPoints.clear();
    _ultimateDestination = {};
    GroupBehaviour = ScriptedUnitBehaviourType::Normal;
    ForwardDirection = {};
}

void UnitGroup::AddAgent(UnitAgent& unit)
{
    // A slug without any range comes last.
    const auto priority = [](const UnitAgent* member) { return 1 / member->Stats.AttackRange.CombinedValue(); };
    const auto place = std::ranges::upper_bound(_members, priority(&unit), std::ranges::greater(), priority);
    _members.insert(place, &unit);
}

void UnitGroup::RemoveAgent(const UnitAgent& unit)
{
    std::erase(_members, &unit);
}

// One in the middle, the others on rings around, each ring evenly filled. `send` tells a member where to go from there.
template <class Send>
void UnitGroup::Place(FixedVector2 spawn, Send send)
{
    Position = spawn;
    const auto place = [&](UnitAgent& member, FixedVector2 position) {
        while (IsTaken(position)) // two on one point would never come apart, and look like one
            position.X += Fixed::Ratio(1, 16);
        member.Position = position;
        send(member);
    };
    Fixed spacing;
    for (const UnitAgent* member : _members)
        spacing = Max(spacing, member->CollisionRadius);

    auto member = _members.begin();
    if (member != _members.end())
        place(**member++, spawn);
    for (int ring = 2; member != _members.end(); ring += 2) {
        const Fixed radius = spacing * ring * FormationSpacing;
        const int places = std::max((360 / ArcSine(spacing / radius)).ToInt(), 1);
        const int taken = std::min(places, static_cast<int>(_members.end() - member));
        for (int i = 0; i < taken; ++i) {
            const Fixed angle = Fixed(360) / taken * i;
            place(**member++, {spawn.X + radius * Cosine(angle), spawn.Y + radius * Sine(angle)});
        }
    }
}

// By another group: guards stand where others are posted later.
bool UnitGroup::IsTaken(FixedVector2 point) const
{
    for (const UnitGroup& group : _world->Managers.Groups->Table.Active())
        if (&group != this && std::ranges::find(group._members, point, &UnitAgent::Position) != group._members.end())
            return true;
    return false;
}

void UnitGroup::SpawnWithWaypoint(FixedVector2 spawn, const WaypointTarget& waypoint, FixedVector2 destination)
{
    GroupBehaviour = ScriptedUnitBehaviourType::Normal;
    _ultimateDestination = destination;
    FixedVector2 stop = waypoint.Position;
    if (waypoint.CapturableEntity) {
        const BaseEntity* capturable = _world->EntityTables.GetBase(waypoint.CapturableEntity);
        if (!capturable)
            return;
        stop = capturable->Position;
    }
    Place(spawn, [&](UnitAgent& member) {
        member.SetStartingNavigation(spawn, destination, stop, waypoint.CapturableEntity);
    });
}

void UnitGroup::SpawnNormal(FixedVector2 spawn, FixedVector2 destination)
{
    GroupBehaviour = ScriptedUnitBehaviourType::Normal;
    _ultimateDestination = destination;
    Place(spawn, [&](UnitAgent& member) { member.SetStartingNavigation(spawn, destination); });
}

void UnitGroup::SpawnIdling(FixedVector2 spawn, FixedVector2 destination)
{
    GroupBehaviour = ScriptedUnitBehaviourType::Idle;
    _ultimateDestination = destination;
    Place(spawn, [](UnitAgent& member) { member.SetStartingNavigation(member.Position, member.Position); });
}

void UnitGroup::SpawnGuarding(FixedVector2 spawn)
{
    SpawnNormal(spawn, spawn);
    GroupBehaviour = ScriptedUnitBehaviourType::Guard;
}

void UnitGroup::SpawnToPatrol(std::span<const FixedVector2> points)
{
    GroupBehaviour = ScriptedUnitBehaviourType::Patrol;
    _patrolPoints.assign(points.begin(), points.end());
    _ultimateDestination = points.front();
    const FixedVector2 next = points[1 % points.size()];
    Place(points.front(),
          [&](UnitAgent& member) { member.SetStartingNavigation(points.front(), _ultimateDestination, next); });
}

// The direction, ten times as long, is taken for a place on the map.
void UnitGroup::SpawnWithDirection(FixedVector2 spawn, FixedVector2 forward)
{
    ForwardDirection = forward;
    Place(spawn, [&](UnitAgent& member) { member.SetStartingNavigation(spawn, forward * 10); });
}

void UnitGroup::Update()
{
    HasTarget =
        std::ranges::any_of(_members, [](const UnitAgent* member) { return member->EnemyTargetPosition.has_value(); });
    if (_hadTarget && GroupBehaviour == ScriptedUnitBehaviourType::Idle)
        WakeUp();
    MoveCenter();
    _hadTarget = HasTarget;
}

void UnitGroup::WakeUp()
{
    GroupBehaviour = ScriptedUnitBehaviourType::Normal;
    for (UnitAgent* member : _members)
        member->SetStartingNavigation(_members.front()->Position, _ultimateDestination);
}

void UnitGroup::MoveCenter()
{
    FixedVector2 sum;
    for (const UnitAgent* member : _members)
        sum += member->Position;
    if (!_members.empty())
        Position = sum / Count();
}

Fixed UnitGroup::Threat() const
{
    Fixed threat;
    for (const UnitAgent* member : _members)
        threat += member->Threat;
    return threat;
}

Fixed UnitGroup::MaxSpeed() const
{
    Fixed slowest = Fixed::Max();
    for (const UnitAgent* member : _members)
        slowest = Min(slowest, member->Stats.MoveSpeed.CombinedValue());
    return slowest;
}

const Nav::UnitNavigation* UnitGroup::GetNavPathFromUnit() const
{
    return _members.empty() ? nullptr : &_members.front()->Navigation;
}

bool UnitGroup::ContainsUnitTargetingPosition(FixedVector2 position, Fixed radius) const
{
    return std::ranges::any_of(_members, [&](const UnitAgent* member) {
        return member->Navigation.MainPath().ContainsPosition(position, radius);
    });
}

std::optional<FixedVector2> UnitGroup::FindLastNavPosition(FixedVector2 place, Fixed distance) const
{
    for (auto member = _members.end(); member != _members.begin();) {
        --member;
        const auto isOnEarlierPath = [&](const Nav::NavPoint& point) {
            return std::any_of(_members.begin(), member, [&](const UnitAgent* earlier) {
                return earlier->Navigation.MainPath().ContainsPoint(point);
            });
        };
        for (const Nav::NavPoint& point : (*member)->Navigation.MainPath().Points() | std::views::reverse)
            if (ManhattanDistance(point.Position, place) > distance && !isOnEarlierPath(point))
                return point.Position;
    }
    return std::nullopt;
}

FixedVector2 UnitGroup::GetNearestWalkablePosition(FixedVector2 position) const
{
    return _members.empty() ? FixedVector2() : _members.front()->Navigation.GetNearestWalkablePosition(position);
}

} // namespace QvSim
