#include "hud/menus/TowerSwap.h"

#include "arena/commands/ArenaCommandInterface.h"
#include "arena/teams/ArenaPlayer.h"
#include "data/QvDataLibrary.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitTower.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

namespace
{
void SellWhatStandsOn(const TowerSlot& slot, ArenaCommandInterface& commands, SimWorld& world)
{
    if (const auto* slugTower = world.Get<UnitTower>(slot.SlugTowerRef))
        commands.SellSlugTower(*slugTower);
    else if (const auto* defenseTower = world.Get<DefenseTower>(slot.DefenseTowerRef))
        commands.SellDefenseTower(*defenseTower);
}
} // namespace

bool OrderTower(ArenaCommandInterface& commands, SimWorld& world, const TowerSlot& slot, const std::string& kind)
{
    const ArenaPlayer* player = commands.ActiveLocalPlayer();
    if (!player)
        return false;
    const SimPlayerLoadout& loadout = player->Player.Loadout;
    if (const ISimSlugInstanceData* slug = loadout.Slugs.TryGet(kind)) {
        const auto record = world.Data.SlugAgents.TryGet(kind);
        if (!record || !player->TrySpendEnergy(slug->TowerBuildCost))
            return false;
        SellWhatStandsOn(slot, commands, world);
        return commands.BuildSlugTower(slot, *record);
    }
    const ISimBuildingInstanceData* building = loadout.Buildings.TryGet(kind);
    if (!building || !player->TrySpendEnergy(building->EnergyCost))
        return false;
    SellWhatStandsOn(slot, commands, world);
    return commands.BuildDefenseTower(slot, kind);
}

std::string KindOfTowerOn(SimWorld& world, const TowerSlot& slot)
{
    if (const auto* slugTower = world.Get<UnitTower>(slot.SlugTowerRef))
        return slugTower->ResId();
    const auto* defenseTower = world.Get<DefenseTower>(slot.DefenseTowerRef);
    return defenseTower ? defenseTower->ResId() : "";
}
