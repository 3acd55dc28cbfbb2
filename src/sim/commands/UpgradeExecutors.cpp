#include "sim/commands/Executors.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
// It may be anybody's: whoever orders the upgrade pays for it.
template <class Structure>
bool TryUpgrade(std::uint64_t id, SimPlayer& player, SimWorld& world, Intent intent)
{
    Structure* structure = world.Get<Structure>(EntityRef(id));
    const auto* next = structure ? structure->Upgrades.NextUpgrade() : nullptr;
    if (!next || !player.CanAfford(next->Cost))
        return false;
    if (intent == Intent::Ask)
        return true;
    player.TrySpendEnergy(next->Cost);
    structure->ApplyNextUpgrade();
    return true;
}
} // namespace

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

bool Try(const SimCommand_UpgradeDefenseTower& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    return TryUpgrade<DefenseTower>(order.TowerId, player, world, intent);
}

bool Try(const SimCommand_UpgradeResourceNexus& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    return TryUpgrade<Nexus>(order.NexusId, player, world, intent);
}

} // namespace QvSim
