#include "BlindPlayer.h"

#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitTower.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"

using namespace QvSim;

void BlindPlayer::Act()
{
    switch (_step++ % 7) {
    case 0:
    case 1:
    case 3:
        return TapNextSlot();
    case 2:
    case 6:
        return CastBeforeHome(static_cast<std::size_t>(_step % 2));
    case 4:
        StormNexus();
        return;
    case 5:
        return ImproveIncome();
    }
}

void BlindPlayer::CastBeforeHome(std::size_t ability)
{
    constexpr int TilesBefore = 6;
    const FixedVector2 home = Home().Position, foe = EnemyNexus();
    const Fixed share = Fixed(TilesBefore) / Max(Distance(home, foe), TilesBefore);
    if (ability < Player->Abilities.All.size())
        Cast(Player->Abilities.All[ability], home + (foe - home) * share);
}

void BlindPlayer::ImproveIncome()
{
    const auto* next = Home().Upgrades.NextUpgrade();
    if (next && Player->Energy >= next->Cost)
        Order(SimCommand_UpgradeResourceNexus{{}, Home().Ref.GlobalId});
}

void BlindPlayer::TapNextSlot()
{
    std::vector<const TowerSlot*> slots;
    for (const TowerSlot& slot : Bases().GetTowerSlots(Ours()))
        slots.push_back(&slot);
    if (slots.empty())
        return;
    const TowerSlot& slot = *slots[static_cast<std::size_t>(_nextSlot++) % slots.size()];
    if (slot.HasTower())
        UseTower(slot);
    else if (_round == Round::Defends && _towersBuilt % 3 == 2 && Player->Loadout.Buildings.Count() > 0)
        BuildDefense(slot);
    else
        Build(slot);
}

void BlindPlayer::Build(const TowerSlot& slot)
{
    const auto& slugs = Player->Loadout.Slugs;
    const ISimSlugInstanceData& kind = slugs[_nextKind % slugs.Count()];
    if (Player->Energy < kind.TowerBuildCost)
        return;
    ++_nextKind;
    ++_towersBuilt;
    Order(SimCommand_BuildUnitTower{{}, slot.Ref.GlobalId, kind.ResourceId});
}

void BlindPlayer::BuildDefense(const TowerSlot& slot)
{
    const ISimBuildingInstanceData& kind = Player->Loadout.Buildings[0];
    _isSavingUp = Player->Energy < kind.EnergyCost;
    if (_isSavingUp)
        return;
    ++_towersBuilt;
    Order(SimCommand_BuildDefenseTower{{}, slot.Ref.GlobalId, kind.ResourceId});
}

void BlindPlayer::UseTower(const TowerSlot& slot)
{
    if (_isSavingUp)
        return;
    for (const UnitTower& tower : Bases().GetUnitTowers(Player->PlayerNumber)) {
        if (&tower.Slot() != &slot)
            continue;
        const auto* next = tower.Upgrades.NextUpgrade();
        if (next && Player->Energy >= next->Cost)
            Order(SimCommand_UpgradeSlug{{}, tower.Ref.GlobalId});
        else if (_round != Round::Builds && tower.CanQueueSlugToTrain() &&
                 Player->Energy >= tower.SlugData().SlugSpawnCost)
            Order(SimCommand_QueueUnitToTrain{{}, tower.Ref.GlobalId});
    }
}
