#pragma once
#include "data/maps/SerializedMapData.h"
#include "sim/pathing/GridLayer.h"
#include "sim/players/TeamNumber.h"

#include <memory>
#include <ranges>

namespace QvSim
{

// The map of a battle: its tiles, what stands on them, and where one can walk. Borrows the document, which the battle
// must not outlive.
class MapData
{
public:
    explicit MapData(const QvEd::SerializedMapData& document);
    static std::shared_ptr<const MapData> Own(QvEd::SerializedMapData document); // for who has no place to keep it
    const QvEd::SerializedMapData& Document() const { return _document; }

    int Width() const { return _document.width; }
    int Depth() const { return _document.depth; }
    std::uint16_t GetTile(int x, int z) const;       // encoded; 0 beyond what the document holds
    FixedVector2 Clamp(FixedVector2 position) const; // the nearest place that still lies on a tile

    const std::vector<MODNexus>& AllNexii() const { return _document.nexii; }
    const std::vector<MODBuildSlot>& AllBuildSlots() const { return _document.slots; }
    const std::vector<MODResourceGeyser>& AllResourcePatches() const { return _document.resourcePatches; }
    const std::vector<MODGorvaldArea>& AllGorvaldAreas() const { return _document.gorvaldAreas; }
    const std::vector<MODProp>& AllProps() const { return _document.props; }
    const std::vector<MODWaypoint>& AllWaypoints() const { return _document.waypoints; }

    FixedVector2 GetNexusPosition(TeamNumber team) const; // of the team's first nexus; (0, 0) without one
    auto GetBuildingSlots(TeamNumber team) const          // to be walked
    {
        return AllBuildSlots() | std::views::filter([team](const auto& slot) { return slot.TeamNumber == team.Value; });
    }
    auto GetResourcePatches(TeamNumber team) const
    {
        return AllResourcePatches() |
               std::views::filter([team](const auto& geyser) { return geyser.TeamNumber == team.Value; });
    }

    const Nav::GridLayer BaseAStarGridLayer;

private:
    const QvEd::SerializedMapData& _document;
};

} // namespace QvSim
