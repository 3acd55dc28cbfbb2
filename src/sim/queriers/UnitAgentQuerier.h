#pragma once
#include "sim/entities/UnitAgent.h"
#include "sim/entities/UnitGroup.h"
#include "sim/maps/Circle.h"
#include "sim/players/SimPlayer.h"
#include "sim/queriers/NearestSearch.h"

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
        return _units.Where([circle, ignored, teams = Teams(faction)](const UnitAgent& slug) {
            return circle.Contains(slug.Position) && &slug != ignored && (!teams || teams->Contains(slug.Owner()));
        });
    }
    template <class Filter = AnyEntity>
    UnitAgent* TryGetNearestUnit(FixedVector2 position, std::optional<FactionSpecifier> faction = {},
                                 std::optional<Fixed> maxDistance = {}, const UnitAgent* ignored = nullptr,
                                 Filter filter = {}) const
    {
        return FindNearest<UnitAgent>(_units, position, Teams(faction), maxDistance, ignored, filter);
    }
    auto GetAllUnits() const { return _units.Where(AnyEntity()); }
    auto GetGroups(std::optional<FactionSpecifier> faction = {}) const
    {
        return _groups.Where([teams = Teams(faction)](const UnitGroup& group) {
            return !group.IsMarkedForDestroy() && (!teams || teams->Contains(group.Owner()));
        });
    }

private:
    std::optional<TeamSet> Teams(std::optional<FactionSpecifier> faction) const;

    SimWorld& _world;
    const TeamQuerier& _teams;
    const EntityTable<UnitAgent>& _units;
    const EntityTable<UnitGroup>& _groups;
};

} // namespace QvSim
