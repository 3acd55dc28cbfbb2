#include "sim/commands/Executors.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

// Raises the player's own rank for the kind, and with it every tower that trains it.
bool Try(const SimCommand_UpgradeSlug& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    const UnitTower* tower = world.Get<UnitTower>(EntityRef(order.TowerId));
    if (!tower || tower->Owner().TryGetPlayerOwner() != &player || !tower->Upgrades.HasUpgradeLevelsRemaining())
        return false;
    const ISimSlugInstanceData* kind = player.Loadout.Slugs.TryGet(tower->ResId());
    SlugKindProgress* progress = kind ? player.TryGetProgress(*kind) : nullptr;
    const SlugAgentUpgradeLevelDI* next = progress ? progress->Upgrades.NextUpgrade() : nullptr;
    if (!next || !player.CanAfford(next->Cost))
        return false;
    if (intent == Intent::Ask)
        return true;
    player.TrySpendEnergy(next->Cost);
    progress->Upgrades.ApplyNextUpgrade();
    for (UnitTower& other : world.Querier->Bases.GetUnitTowers(player.PlayerNumber))
        if (other.ResId() == tower->ResId())
            other.Upgrades.ApplyNextUpgrade();
    return true;
}

// The tower or nexus may be anybody's: whoever orders the upgrade pays for it.
bool Try(const SimCommand_UpgradeDefenseTower& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    DefenseTower* tower = world.Get<DefenseTower>(EntityRef(order.TowerId));
    const auto* next = tower ? tower->Upgrades.NextUpgrade() : nullptr;
    if (!next || !player.CanAfford(next->Cost))
        return false;
    if (intent == Intent::Ask)
        return true;
    player.TrySpendEnergy(next->Cost);
    tower->ApplyNextUpgrade();
    return true;
}

bool Try(const SimCommand_UpgradeResourceNexus& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    Nexus* nexus = world.Get<Nexus>(EntityRef(order.NexusId));
    const auto* next = nexus ? nexus->Upgrades.NextUpgrade() : nullptr;
    if (!next || !player.CanAfford(next->Cost))
        return false;
    if (intent == Intent::Ask)
        return true;
    player.TrySpendEnergy(next->Cost);
    nexus->ApplyNextUpgrade();
    return true;
}

} // namespace QvSim
