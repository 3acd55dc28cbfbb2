#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/queriers/TeamQuerier.h"

#include <optional>

namespace QvSim
{

// Accepts every entity: the filter of a search that has none.
struct AnyEntity {
    template <class T>
    bool operator()(const T&) const
    {
        return true;
    }
};

// The nearest entity by squared distance that is none of: marked, ignored, of another team, beyond the distance (one
// exactly there counts), refused by the filter. The filter sees only those nearer than the best so far, in table
// order. The first of equals wins.
template <class T, class Filter = AnyEntity>
T* FindNearest(const EntityTable<T>& table, FixedVector2 position, const std::optional<TeamSet>& teams,
               std::optional<Fixed> maxDistance, const T* ignored, Filter filter = {})
{
    T* nearest = nullptr;
    Fixed best = Fixed::Max();
    const Fixed limit = maxDistance ? *maxDistance * *maxDistance : Fixed::Max();
    for (int i = 0; i < table.Count(); ++i) {
        T& entity = table[i];
        const Fixed distance = SquaredDistance(position, entity.Position);
        if (distance >= best || distance > limit || &entity == ignored || entity.IsMarkedForDestroy())
            continue;
        if ((teams && !teams->Contains(entity.Owner())) || !filter(entity))
            continue;
        nearest = &entity;
        best = distance;
    }
    return nearest;
}

} // namespace QvSim
