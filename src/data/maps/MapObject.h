#pragma once
#include "data/maps/MapObjectData.h"

#include <type_traits>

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
inline constexpr const char* ObjectNameOf = nullptr;
template <>
inline constexpr const char* ObjectNameOf<QvSim::MODNexus> = "Nexus";
template <>
inline constexpr const char* ObjectNameOf<QvSim::MODBuildSlot> = "Build Slot";
template <>
inline constexpr const char* ObjectNameOf<QvSim::MODResourceGeyser> = "Resource Geyser";
template <>
inline constexpr const char* ObjectNameOf<QvSim::MODGorvaldArea> = "GorvaldArea";
template <>
inline constexpr const char* ObjectNameOf<QvSim::MODProp> = "Prop";
template <>
inline constexpr const char* ObjectNameOf<QvSim::MODWaypoint> = "Waypoint";

template <class Record>
class MapObject final : public MapObjectBase
{
public:
    explicit MapObject(Record data) : Data(std::move(data)) {}

    const char* ObjectName() const override { return ObjectNameOf<Record>; }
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

// Calls the visitor with the object as the MapObject that it is. Both may be const.
template <class Object, class Visitor>
void VisitObject(Object& object, Visitor visit)
{
    const auto visitIf = [&]<class Known>(std::type_identity<Known>) {
        using Wanted = std::conditional_t<std::is_const_v<Object>, const Known, Known>;
        if (auto* known = dynamic_cast<Wanted*>(&object))
            visit(*known);
    };
    visitIf(std::type_identity<MapObjectNexus>());
    visitIf(std::type_identity<MapObjectBuildSlot>());
    visitIf(std::type_identity<MapObjectResourcePatch>());
    visitIf(std::type_identity<MapObjectGorvaldArea>());
    visitIf(std::type_identity<MapObjectProp>());
    visitIf(std::type_identity<MapObjectWaypoint>());
}
} // namespace QvEd
