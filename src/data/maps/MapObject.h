#pragma once
#include "data/maps/MapObjectData.h"

namespace QvEd
{
using QvSim::TileCoord;

// Something that stands on a map being edited. The editor's labels and models show its record.
class MapObjectBase
{
public:
    virtual ~MapObjectBase() = default;
    virtual const char* ObjectName() const = 0; // what the user calls it
    virtual QvSim::MapObjectDataBase& BaseData() = 0;
    virtual const QvSim::MapObjectDataBase& BaseData() const = 0;

    TileCoord Coord() const { return BaseData().Coord(); }
};

template <class Record>
class MapObject final : public MapObjectBase
{
public:
    explicit MapObject(Record data) : Data(std::move(data)) {}

    const char* ObjectName() const override;
    Record& BaseData() override { return Data; }
    const Record& BaseData() const override { return Data; }

    Record Data;
};

using MapObjectNexus = MapObject<QvSim::MODNexus>;
using MapObjectBuildSlot = MapObject<QvSim::MODBuildSlot>;
using MapObjectResourcePatch = MapObject<QvSim::MODResourceGeyser>;
using MapObjectGorvaldArea = MapObject<QvSim::MODGorvaldArea>;
using MapObjectProp = MapObject<QvSim::MODProp>;
using MapObjectWaypoint = MapObject<QvSim::MODWaypoint>;

template <>
inline const char* MapObjectNexus::ObjectName() const
{
    return "Nexus";
}
template <>
inline const char* MapObjectBuildSlot::ObjectName() const
{
    return "Build Slot";
}
template <>
inline const char* MapObjectResourcePatch::ObjectName() const
{
    return "Resource Geyser";
}
template <>
inline const char* MapObjectGorvaldArea::ObjectName() const
{
    return "GorvaldArea";
}
template <>
inline const char* MapObjectProp::ObjectName() const
{
    return "Prop";
}
template <>
inline const char* MapObjectWaypoint::ObjectName() const
{
    return "Waypoint";
}
} // namespace QvEd
