#pragma once
#include "data/maps/MapObject.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace QvEd
{
// The objects of one kind, in the order in which they were added. Several may stand on one tile.
template <class Object>
class MapObjectCollection
{
public:
    Object& Add(std::unique_ptr<Object> object) { return *_list.emplace_back(std::move(object)); }

    // Each gives what was taken out, or none.
    std::unique_ptr<Object> Remove(const MapObjectBase& object)
    {
        return Take(std::ranges::find(_list, &object, AsBase));
    }
    std::unique_ptr<Object> RemoveAt(TileCoord coord) // the one added last
    {
        const auto last =
            std::find_if(_list.rbegin(), _list.rend(), [&](const auto& o) { return o->Coord() == coord; });
        return last == _list.rend() ? nullptr : Take(std::prev(last.base()));
    }

    // The first for which the condition holds, or none.
    template <class Condition>
    Object* TryFindWhere(Condition condition) const
    {
        const auto found = std::ranges::find_if(_list, [&](const auto& object) { return condition(*object); });
        return found == _list.end() ? nullptr : found->get();
    }
    Object* TryGetObjectAt(TileCoord coord) const
    {
        return TryFindWhere([coord](const Object& object) { return object.Coord() == coord; });
    }
    bool ContainsObjectAt(TileCoord coord) const { return TryGetObjectAt(coord) != nullptr; }

    const std::vector<std::unique_ptr<Object>>& All() const { return _list; }

private:
    static const MapObjectBase* AsBase(const std::unique_ptr<Object>& object) { return object.get(); }

    std::unique_ptr<Object> Take(typename std::vector<std::unique_ptr<Object>>::iterator place)
    {
        if (place == _list.end())
            return nullptr;
        std::unique_ptr<Object> object = std::move(*place);
        _list.erase(place);
        return object;
    }

    std::vector<std::unique_ptr<Object>> _list;
};
} // namespace QvEd
