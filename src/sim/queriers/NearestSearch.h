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

// Keeps the nearest entity by squared distance that is none of: marked, ignored, of another team, beyond the distance
// (one exactly there counts), refused by the filter. The filter sees only those nearer than the best so far. The first
// of equals wins, so entities are to be considered in table order.
template <class T, class Filter>
class NearestSearch
{
public:
    NearestSearch(FixedVector2 position, const std::optional<TeamSet>& teams, std::optional<Fixed> maxDistance,
                  const T* ignored, Filter& filter)
        : _position(position),
          _limit(maxDistance ? *maxDistance * *maxDistance : Fixed::Max()),
          _teams(teams),
          _ignored(ignored),
          _filter(filter)
    {
    }

    void Consider(T& entity)
    {
        const Fixed distance = SquaredDistance(_position, entity.Position);
        if (distance >= _best || distance > _limit || &entity == _ignored || entity.IsMarkedForDestroy())
            return;
        if ((_teams && !_teams->Contains(entity.Owner())) || !_filter(entity))
            return;
        Nearest = &entity;
        _best = distance;
    }

    T* Nearest = nullptr;

private:
    FixedVector2 _position;
    Fixed _best = Fixed::Max();
    Fixed _limit;
    const std::optional<TeamSet>& _teams;
    const T* _ignored;
    Filter& _filter;
};

template <class T, class Filter = AnyEntity>
T* FindNearest(const EntityTable<T>& table, FixedVector2 position, const std::optional<TeamSet>& teams,
               std::optional<Fixed> maxDistance, const T* ignored, Filter filter = {})
{
    NearestSearch<T, Filter> search(position, teams, maxDistance, ignored, filter);
    for (int i = 0; i < table.Count(); ++i)
        search.Consider(table[i]);
    return search.Nearest;
}

} // namespace QvSim
