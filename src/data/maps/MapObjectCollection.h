#pragma once
#include "data/maps/MapObject.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace QvEd
{
// The objects of one kind, oldest first. Several may stand on one tile.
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
    template <class Condition>
    bool ContainsWhere(Condition condition) const
    {
        return TryFindWhere(condition) != nullptr;
    }
    Object* TryGetObjectAt(TileCoord coord) const
    {
        return TryFindWhere([coord](const Object& object) { return object.Coord() == coord; });
    }
    bool ContainsObjectAt(TileCoord coord) const { return TryGetObjectAt(coord) != nullptr; }

    const std::vector<std::unique_ptr<Object>>& All() const { return _list; }

    // Becomes these records, in their order. Objects whose record is among them stay; gives those that had to go, and
    // tells of each new one.
    template <class Record, class Listener>
    std::vector<std::unique_ptr<Object>> Restore(const std::vector<Record>& records, Listener onCreated)
    {
        std::vector<std::unique_ptr<Object>> before = std::exchange(_list, {});
        std::vector<Object*> created;
        auto left = before.begin();
        for (const Record& record : records) {
            left = std::find_if(left, before.end(), [](const auto& object) { return object != nullptr; });
            const auto same =
                std::find_if(left, before.end(), [&](const auto& object) { return object && object->Data == record; });
            _list.push_back(same == before.end() ? std::make_unique<Object>(record) : std::move(*same));
            if (same == before.end())
                created.push_back(_list.back().get());
        }
        for (Object* object : created)
            onCreated(*object);
        std::erase(before, nullptr);
        return before;
    }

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
