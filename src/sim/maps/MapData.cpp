#include "sim/maps/MapData.h"

#include "data/maps/UnreachablePlaces.h"
#include "sim/maps/SimTileHelper.h"

#include <algorithm>

namespace QvSim
{

namespace
{
// Only whole path tiles can be walked on. Each blocked neighbour makes one dearer by an eighth, so that units keep off
// the edges.
Nav::GridLayer BuildBaseLayer(const QvEd::SerializedMapData& document)
{
    std::vector<Fixed> costs;
    for (int z = 0; z < document.depth; ++z)
        for (int x = 0; x < document.width; ++x) {
            int blocked = 0;
            for (int nearX = std::max(x - 1, 0); nearX <= std::min(x + 1, document.width - 1); ++nearX)
                for (int nearZ = std::max(z - 1, 0); nearZ <= std::min(z + 1, document.depth - 1); ++nearZ)
                    blocked += !IsWalkable(document, nearX, nearZ);
            costs.push_back(IsWalkable(document, x, z) ? 1 + Fixed::Ratio(blocked, 8) : Fixed());
        }
    return Nav::GridLayer(document.width, document.depth, std::move(costs));
}
} // namespace

MapData::MapData(const QvEd::SerializedMapData& document)
    : BaseAStarGridLayer(BuildBaseLayer(document)), _document(document)
{
}

std::shared_ptr<const MapData> MapData::Own(QvEd::SerializedMapData document)
{
    struct OwnedMap {
        explicit OwnedMap(QvEd::SerializedMapData read) : Document(std::move(read)), Map(Document) {}
        const QvEd::SerializedMapData Document;
        const MapData Map;
    };
    const auto owned = std::make_shared<const OwnedMap>(std::move(document));
    return {owned, &owned->Map};
}

std::uint16_t MapData::GetTile(int x, int z) const
{
    const auto index = static_cast<std::size_t>(x) + static_cast<std::size_t>(z) * static_cast<std::size_t>(Width());
    return index < _document.tiles.size() ? _document.tiles[index] : std::uint16_t{0};
}

FixedVector2 MapData::Clamp(FixedVector2 position) const
{
    // Not the far edge itself: on the largest map the square of the distance to it would be too great for a number.
    constexpr Fixed step = Fixed::FromRaw(1);
    return {::Clamp(position.X, 0, Width() - step), ::Clamp(position.Y, 0, Depth() - step)};
}

FixedVector2 MapData::GetNexusPosition(TeamNumber team) const
{
    const auto nexus = std::ranges::find(AllNexii(), team.Value, &MODNexus::TeamNumber);
    return nexus == AllNexii().end() ? FixedVector2() : SimTileHelper::CenterOfTile(nexus->Coord());
}

} // namespace QvSim
