#include "sim/components/TargetAcquisition.h"

#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
bool PassesConditionalBodyFlags(const Destructible& body, TargetConditionalFilterFlags flags)
{
    using enum TargetConditionalFilterFlags;
    if ((flags & NotFullHealth) != TargetConditionalFilterFlags{} && body.Health >= body.MaxHealth)
        return false;
    return (flags & LowHealth) == TargetConditionalFilterFlags{} || body.Health <= body.MaxHealth / 4;
}
} // namespace

void TargetAcquisition::Configure(const Config& config, BaseEntity& owner, SimWorld& world)
{
    _config = config;
    _owner = &owner;
    _world = &world;
    ClearTarget();
    if (_config.SubjectFlags == SubjectFilterFlags::Self) {
        TargetEntity = owner.Ref;
        IsTargetSelf = true;
    }
}

void TargetAcquisition::ClearTarget()
{
    TargetEntity = {};
    TargetPosition.reset();
    IsTargetSelf = false;
    _targetCollisionRadius = 0;
}

void TargetAcquisition::Update(Fixed acquireRange)
{
    if (_config.SubjectFlags == SubjectFilterFlags::Self) {
        TargetPosition = _owner->Position;
        return;
    }
    BaseEntity* target = _config.ActivelyReacquireTarget ? nullptr : _world->EntityTables.GetBase(TargetEntity);
    if (!target)
        target = FindTarget(acquireRange);
    ClearTarget();
    if (!target)
        return;

    // A dead one is taken too, and dropped at once: nothing else is looked for in this frame.
    const IDestructibleEntity& destructible = *target->AsDestructible();
    const Fixed distance = SquaredDistance(_owner->Position, target->Position) - destructible.CollisionRadius -
                           _owner->AsDestructible()->CollisionRadius;
    if (distance > acquireRange * acquireRange || destructible.Body.Health <= 0)
        return;
    TargetEntity = target->Ref;
    TargetPosition = target->Position;
    IsTargetSelf = target == _owner;
    _targetCollisionRadius = destructible.CollisionRadius;
}

BaseEntity* TargetAcquisition::FindTarget(Fixed range) const
{
    const GameQuerier& querier = *_world->Querier;
    const FixedVector2 position = _owner->Position;
    const QvSim::FactionSpecifier faction = _config.FactionSpecifier;
    const auto passes = [this](const IDestructibleEntity& candidate) {
        return PassesConditionalBodyFlags(candidate.Body, _config.ConditionalFlags);
    };

    if (Wants(SubjectFilterFlags::Agents)) {
        const bool mayBeItself = Wants(SubjectFilterFlags::Self);
        const auto passesAsSlug = [&](const UnitAgent& slug) {
            return (mayBeItself || &slug != _owner) && passes(slug);
        };
        if (UnitAgent* slug = querier.Units.TryGetNearestUnit(position, faction, range, nullptr, passesAsSlug))
            return slug;
    }
    if (Wants(SubjectFilterFlags::Structures)) {
        if (DefenseTower* tower = querier.Bases.TryGetNearestDefenseTower(position, faction, range, passes))
            return tower;
        if (UnitTower* tower = querier.Bases.TryGetNearestSlugTower(position, faction, range, passes))
            return tower;
    }
    if (Wants(SubjectFilterFlags::Gorvalds)) {
        Gorvald* gorvald = querier.Bases.TryGetNearestGorvald(position, faction, range, passes);
        if (gorvald && !gorvald->IsOnNexus()) // no other one will do instead
            return gorvald;
    }
    if (Wants(SubjectFilterFlags::Structures)) {
        if (ResourceExtractor* extractor =
                querier.Resources.TryGetNearestResourceExtractor(position, faction, range, passes))
            return extractor;
        return querier.Bases.TryGetNearestNexus(position, faction, range, passes);
    }
    return nullptr;
}

bool TargetAcquisition::IsTargetEnemy() const
{
    const BaseEntity* target = _world->EntityTables.GetBase(TargetEntity);
    const SimTeam* team = _owner->Owner().TryGetTeamOwner();
    return target && team && _world->Querier->Teams.GetIsBelligerent(team->TeamNumber, *target);
}

} // namespace QvSim
