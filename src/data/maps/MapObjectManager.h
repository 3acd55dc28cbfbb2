#pragma once
#include "data/maps/MapObjectCollection.h"
#include "reactive/Event.h"

#include <tuple>

namespace QvEd
{
// Copies of all records of a map, kind by kind, each in its collection's order.
using AllMapObjects =
    std::tuple<std::vector<QvSim::MODNexus>, std::vector<QvSim::MODBuildSlot>, std::vector<QvSim::MODResourceGeyser>,
               std::vector<QvSim::MODGorvaldArea>, std::vector<QvSim::MODProp>, std::vector<QvSim::MODWaypoint>>;

// All objects of the map that is being edited, kind by kind.
class MapObjectManager
{
public:
    // Whoever shows the objects listens here. A removed one still stands while its event is told.
    Event<MapObjectBase&> OnCreated;
    Event<MapObjectBase&> OnRemoved;
    Event<MapObjectBase&> OnChanged; // its record: whoever changes one publishes it

    template <class Record>
    MapObject<Record>& Create(Record data)
    {
        MapObject<Record>& object = Collection<Record>().Add(std::make_unique<MapObject<Record>>(std::move(data)));
        OnCreated.Publish(object);
        return object;
    }

    void Remove(const MapObjectBase& object);
    void RemoveAt(TileCoord coord); // of each kind at most one: the one added last
    void ClearAll() { Restore({}); }

    AllMapObjects Records() const;
    void Restore(const AllMapObjects& records); // what stands there as recorded stays untouched

    // The first one there, kind by kind in the order below; or none.
    MapObjectBase* TryGetObjectAt(TileCoord coord) const;
    bool ContainsObjectAt(TileCoord coord) const { return TryGetObjectAt(coord) != nullptr; }
    std::vector<MapObjectBase*> AllBaseObjects() const;

    const MapObjectCollection<MapObjectNexus>& Nexii() const { return Collection<QvSim::MODNexus>(); }
    const MapObjectCollection<MapObjectBuildSlot>& BuildSlots() const { return Collection<QvSim::MODBuildSlot>(); }
    const MapObjectCollection<MapObjectResourcePatch>& ResourcePatches() const
    {
        return Collection<QvSim::MODResourceGeyser>();
    }
    const MapObjectCollection<MapObjectGorvaldArea>& GorvaldAreas() const
    {
        return Collection<QvSim::MODGorvaldArea>();
    }
    const MapObjectCollection<MapObjectProp>& Props() const { return Collection<QvSim::MODProp>(); }
    const MapObjectCollection<MapObjectWaypoint>& Waypoints() const { return Collection<QvSim::MODWaypoint>(); }

    template <class Record>
    const MapObjectCollection<MapObject<Record>>& Collection() const
    {
        return std::get<MapObjectCollection<MapObject<Record>>>(_collections);
    }

private:
    template <class Record>
    MapObjectCollection<MapObject<Record>>& Collection()
    {
        return std::get<MapObjectCollection<MapObject<Record>>>(_collections);
    }
    void Announce(const std::unique_ptr<MapObjectBase>& removed) const;

    std::tuple<MapObjectCollection<MapObjectNexus>, MapObjectCollection<MapObjectBuildSlot>,
               MapObjectCollection<MapObjectResourcePatch>, MapObjectCollection<MapObjectGorvaldArea>,
               MapObjectCollection<MapObjectProp>, MapObjectCollection<MapObjectWaypoint>>
        _collections;
};
} // namespace QvEd
