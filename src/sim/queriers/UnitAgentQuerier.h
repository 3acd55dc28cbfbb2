#pragma once
#include "sim/entities/UnitAgent.h"
#include "sim/entities/UnitGroup.h"
#include "sim/maps/Circle.h"
#include "sim/players/SimPlayer.h"
#include "sim/queriers/CrowdIndex.h"
#include "sim/queriers/NearestSearch.h"

#include <bit>

namespace QvSim
{

// Questions about slugs and their groups.
class UnitAgentQuerier
{
public:
    UnitAgentQuerier(SimWorld& world, const TeamQuerier& teams);

    int GetNumSlugs(PlayerNumber player) const;
    int GetNumSlugs(FactionSpecifier faction) const;
    int GetTrainedUnitsInPen(FactionSpecifier faction) const; // entries, whatever their amount

    // Dead and marked slugs are among them: what harms them again changes nothing.
    auto GetAllUnitsWithin(Circle circle, std::optional<FactionSpecifier> faction = {},
                           const UnitAgent* ignored = nullptr) const
    {
        return _units.Where([circle, ignored, teams = _teams.GetTeams(faction)](const UnitAgent& slug) {
            return circle.Contains(slug.Position) && &slug != ignored && (!teams || teams->Contains(slug.Owner()));
        });
    }
    template <class Filter = AnyEntity>
    UnitAgent* TryGetNearestUnit(FixedVector2 position, std::optional<FactionSpecifier> faction = {},
                                 std::optional<Fixed> maxDistance = {}, const UnitAgent* ignored = nullptr,
                                 Filter filter = {}) const
    {
        const std::optional<TeamSet> teams = _teams.GetTeams(faction);
        if (_held.Count() != _units.Count() || !maxDistance)
            return FindNearest<UnitAgent>(_units, position, teams, maxDistance, ignored, filter);
        NearestSearch<UnitAgent, Filter> search(position, teams, maxDistance, ignored, filter);
        for (int first = 0; first < _held.Count(); first += CrowdIndex::BlockSize)
            for (std::uint32_t near = _held.FindNear(position, *maxDistance, first); near != 0; near &= near - 1) {
                const int index = first + std::countr_zero(near);
                if (!teams || teams->Contains(_held.TeamIndex(index)))
                    search.Consider(_units[index]);
            }
        return search.Nearest;
    }

    // Makes searches several times as fast while no slug moves, comes or goes: hundreds look around in every frame.
    void HoldPositions();
    void ReleasePositions() { _held.Clear(); }

    auto GetAllUnits() const { return _units.Where(AnyEntity()); }
    auto GetGroups(std::optional<FactionSpecifier> faction = {}) const
    {
        return _groups.Where([teams = _teams.GetTeams(faction)](const UnitGroup& group) {
            return !group.IsMarkedForDestroy() && (!teams || teams->Contains(group.Owner()));
        });
    }

private:
    SimWorld& _world;
    const TeamQuerier& _teams;
    const EntityTable<UnitAgent>& _units;
    const EntityTable<UnitGroup>& _groups;
    CrowdIndex _held{UnitAgent::PoolSize};
};

} // namespace QvSim
