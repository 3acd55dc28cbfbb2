#include "data/maps/MapObjectManager.h"

namespace QvEd
{
namespace
{
template <class Collections, class Visitor>
void ForEachKind(Collections& collections, Visitor visit)
{
    std::apply([&](auto&... collection) { (visit(collection), ...); }, collections);
}
} // namespace

void MapObjectManager::Announce(const std::unique_ptr<MapObjectBase>& removed) const
{
    if (removed)
        OnRemoved.Publish(*removed);
}

void MapObjectManager::Remove(const MapObjectBase& object)
{
    ForEachKind(_collections, [&](auto& collection) { Announce(collection.Remove(object)); });
}

void MapObjectManager::RemoveAt(TileCoord coord)
{
    ForEachKind(_collections, [&](auto& collection) { Announce(collection.RemoveAt(coord)); });
}

AllMapObjects MapObjectManager::Records() const
{
    AllMapObjects records;
    ForEachKind(records, [this]<class Record>(std::vector<Record>& list) {
        for (const auto& object : Collection<Record>().All())
            list.push_back(object->Data);
    });
    return records;
}

void MapObjectManager::Restore(const AllMapObjects& records)
{
    ForEachKind(records, [this]<class Record>(const std::vector<Record>& list) {
        const auto gone = Collection<Record>().Restore(list, [this](MapObjectBase& one) { OnCreated.Publish(one); });
        for (const auto& object : gone)
            OnRemoved.Publish(*object);
    });
}

MapObjectBase* MapObjectManager::TryGetObjectAt(TileCoord coord) const
{
    MapObjectBase* found = nullptr;
    ForEachKind(_collections, [&](const auto& collection) {
        if (!found)
            found = collection.TryGetObjectAt(coord);
    });
    return found;
}

std::vector<MapObjectBase*> MapObjectManager::AllBaseObjects() const
{
    std::vector<MapObjectBase*> objects;
    ForEachKind(_collections, [&](const auto& collection) {
        for (const auto& object : collection.All())
            objects.push_back(object.get());
    });
    return objects;
}
} // namespace QvEd
