#include "sim/systems/PlayerUpdateSystem.h"

#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
int CountFinishedTowers(const EntityTable<UnitTower>& towers, const SimPlayer& player, const ISimSlugInstanceData& kind)
{
    int count = 0;
    for (const UnitTower& tower : towers.Active())
        count += tower.Owner().TryGetPlayerOwner() == &player && &tower.SlugData() == &kind &&
                 tower.ConstructionOperation.IsComplete;
    return count;
}

// A player's kinds train one slug at a time, for nothing, as long as there is a tower and the pen has room.
// A slug that is ready always comes in, even when others have filled the pen meanwhile.
void TrainSlugs(SimPlayer& player, const EntityTable<UnitTower>& towers, Fixed deltaSeconds)
{
    for (SlugKindProgress& progress : player.SlugKinds) {
        const ISimSlugInstanceData& kind = *progress.Kind;
        UnitBuildState& training = progress.BuildState;
        training.SetTowerNum(CountFinishedTowers(towers, player, kind));
        if (training.Tick(deltaSeconds))
            player.SlugPen.Add(kind, progress.Upgrades.Stats, progress.Upgrades.NumLevelsUpgraded, 1);
        if (!training.IsTraining && player.SlugPen.GetSlugCount(kind.ResourceId) < training.MaxTrainSize)
            training.TryStart();
    }
}
} // namespace

void PlayerUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    for (const auto& player : World.Players->AllPlayers()) {
        player->Abilities.Update(deltaSeconds);
        TrainSlugs(*player, World.Managers.SlugTowers->Table, deltaSeconds);
    }
}

} // namespace QvSim
