#include "sim/queriers/BaseQuerier.h"

#include "base/Log.h"
#include "sim/maps/MapData.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
auto IsSlotOf(std::optional<TeamNumber> team, std::optional<bool> hasTower)
{
    return [team, hasTower](const TowerSlot& slot) {
        const bool isOfTeam = !team || (slot.CapturingOwner && slot.CapturingOwner->TeamNumber == *team);
        return isOfTeam && (!hasTower || slot.HasTower() == *hasTower);
    };
}
} // namespace

BaseQuerier::BaseQuerier(SimWorld& world, const TeamQuerier& teams)
    : _world(world),
      _teams(teams),
      _unitTowers(world.EntityTables.Table<UnitTower>()),
      _defenseTowers(world.EntityTables.Table<DefenseTower>()),
      _slots(world.EntityTables.Table<TowerSlot>()),
      _nexus(world.EntityTables.Table<Nexus>()),
      _gorvalds(world.EntityTables.Table<Gorvald>())
{
}

Gorvald* BaseQuerier::TryGetGorvald(PlayerNumber player) const
{
    for (Gorvald& gorvald : GetAllGorvalds())
        if (gorvald.Owner().GetPlayerOwner().PlayerNumber == player)
            return &gorvald;
    return nullptr;
}

Nexus* BaseQuerier::TryGetNexus(TeamNumber team) const
{
    for (Nexus& nexus : GetNexuses(team))
        return &nexus;
    return nullptr;
}

Nexus* BaseQuerier::GetEnemyNexus(TeamNumber team) const
{
    for (Nexus& nexus : GetNexuses())
        if (_teams.GetIsBelligerent(nexus.Owner().GetTeamOwner().TeamNumber, team))
            return &nexus;
    return nullptr;
}

int BaseQuerier::GetNumUnitTowers(FactionSpecifier faction) const
{
    return GetUnitTowers(faction).Count();
}

int BaseQuerier::GetNumDefenseTowers(FactionSpecifier faction) const
{
    const auto isOfFaction = [teams = _teams.GetTeams(faction)](const DefenseTower& tower) {
        return !tower.IsMarkedForDestroy() && teams.Contains(tower.Owner());
    };
    return _defenseTowers.Where(isOfFaction).Count();
}

int BaseQuerier::GetNumTowerSlots(std::optional<FactionSpecifier> faction, std::optional<bool> hasTower) const
{
    return GetTowerSlots(faction, hasTower).Count();
}

Fixed BaseQuerier::GetTowerSlotOwnershipPercentage(std::optional<FactionSpecifier> faction) const
{
    return Fixed(GetNumTowerSlots(faction)) / Fixed(_slots.Count()) * 100;
}

TowerSlot* BaseQuerier::GetNearestCapturableTowerSlot(FixedVector2 position, TeamNumber team,
                                                      std::optional<Fixed> maxDistance,
                                                      std::optional<bool> hasTower) const
{
    return FindNearest<TowerSlot>(_slots, position, {}, maxDistance, nullptr, [&](const TowerSlot& slot) {
        return slot.CanBeCaptured && (!hasTower || slot.HasTower() == *hasTower) &&
               !_teams.GetIsInAllianceWith(team, slot);
    });
}

TowerSlot* BaseQuerier::GetNearestTowerSlot(FixedVector2 position, std::optional<TeamNumber> team,
                                            std::optional<Fixed> maxDistance, std::optional<bool> hasTower) const
{
    return FindNearest<TowerSlot>(_slots, position, {}, maxDistance, nullptr, IsSlotOf(team, hasTower));
}

TowerSlot* BaseQuerier::GetFarthestTowerSlot(FixedVector2 position, std::optional<TeamNumber> team,
                                             std::optional<Fixed> maxDistance, std::optional<bool> hasTower) const
{
    TowerSlot* farthest = nullptr;
    Fixed best = 0;
    const Fixed limit = maxDistance ? *maxDistance * *maxDistance : Fixed::Max();
    for (TowerSlot& slot : _slots.Where(IsSlotOf(team, hasTower))) {
        const Fixed distance = SquaredDistance(position, slot.Position);
        if (distance <= best || distance > limit)
            continue;
        farthest = &slot;
        best = distance;
    }
    return farthest;
}

bool BaseQuerier::IsPositionInAllowedCastZone(FixedVector2 position, const SimPlayer& player, Fixed attackRange) const
{
    FixedVector2 centre;
    if (const Gorvald* gorvald = TryGetGorvald(player.PlayerNumber)) {
        centre = gorvald->Position;
    } else {
        Log::Error("Failed to get Gorvald for ability target position in cast zone check. Defaulting to Nexus Pos");
        centre = _world.Map.GetNexusPosition(player.CurrentTeam->TeamNumber);
    }
    return SquaredDistance(centre, position) <= attackRange * attackRange;
}

} // namespace QvSim
