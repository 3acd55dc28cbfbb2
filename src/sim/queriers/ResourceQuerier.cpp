#include "sim/queriers/ResourceQuerier.h"

#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
template <class Filter>
ResourcePatch* FindNearestPatch(const EntityTable<ResourcePatch>& patches, FixedVector2 position,
                                std::optional<Fixed> maxDistance, Filter filter)
{
    return FindNearest<ResourcePatch>(patches, position, {}, {}, nullptr, [&](const ResourcePatch& patch) {
        const bool isNear = !maxDistance || SquaredDistance(position, patch.Position) < *maxDistance * *maxDistance;
        return isNear && !patch.IsExhausted() && filter(patch);
    });
}
} // namespace

ResourceQuerier::ResourceQuerier(SimWorld& world, const TeamQuerier& teams)
    : _teams(teams),
      _patches(world.EntityTables.Table<ResourcePatch>()),
      _geysers(world.EntityTables.Table<ResourceGeyser>()),
      _extractors(world.EntityTables.Table<ResourceExtractor>()),
      _workers(world.EntityTables.Table<WorkerAgent>())
{
}

int ResourceQuerier::GetNumWorkers(FactionSpecifier faction) const
{
    const TeamSet teams = _teams.GetTeams(faction);
    int count = 0;
    for (const WorkerAgent& worker : _workers.Active())
        count += teams.Contains(worker.Owner());
    return count;
}

bool ResourceQuerier::IsResourceGeyserCapturableForPlayer(const SimPlayer& player, const ResourceGeyser& geyser) const
{
    return geyser.CanBeCapturedBy(*player.CurrentTeam);
}

ResourcePatch* ResourceQuerier::TryGetNearestCapturableResourcePatch(FixedVector2 position, const SimPlayer& player,
                                                                     std::optional<Fixed> maxDistance) const
{
    return FindNearestPatch(_patches, position, maxDistance,
                            [&](const ResourcePatch& patch) { return patch.CanBeCapturedBy(player); });
}

ResourcePatch* ResourceQuerier::TryGetNearestNonExhaustedResourcePatch(FixedVector2 position, const SimTeam& owner,
                                                                       std::optional<Fixed> maxDistance,
                                                                       int minOpenWorkerPlaces) const
{
    return FindNearestPatch(_patches, position, maxDistance, [&](const ResourcePatch& patch) {
        return patch.Owner().TryGetTeamOwner() == &owner &&
               ResourcePatch::MaxWorkers - patch.NumWorkers() >= minOpenWorkerPlaces;
    });
}

} // namespace QvSim
