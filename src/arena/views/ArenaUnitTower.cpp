/*
 * Shows a slug tower of the simulation in the arena: the tower's state goes to the shared
 * ArenaTower display, and training events go on to the rig. Inject has to run before Awake, which
 * reads the tower that Inject stored.
 */
#include "arena/views/ArenaUnitTower.h"

#include "arena/views/ArenaTowerSlot.h"
#include "engine/container/Container.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/UnitTower.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "stage/rigs/SlugTowerRig.h"

Template ArenaUnitTowerTemplate()
{
    return ArenaTower::MakeTemplate("SlugTower", [](SceneObject& object) {
        object.Add<ArenaUnitTower>();
        AddBuildingBody<SlugTowerRig>(object);
    });
}

void ArenaUnitTower::Inject(Container& services)
{
    ArenaTower::Inject(services);
    _tower = &services.Get<const QvSim::UnitTower>();
    _rig = Object().GetBelow<SlugTowerRig>(true);
}

void ArenaUnitTower::Awake()
{
    Show({.Entity = _tower,
          .Body = &_tower->Body,
          .Construction = &_tower->ConstructionOperation,
          .Picture = Services().Get<ArenaAssetLibrary>().SlugTowers.TryGet(_tower->ResId()),
          .Level = _tower->SlugData().SLevel,
          .Rank = _tower->Upgrades.NumLevelsUpgraded});
    Slot()->AttachTower(*this);
}

void ArenaUnitTower::OnHealthChanged(const QvSim::Damage& damage)
{
    ShowDamage(damage, !damage.IsHealing());
}

void ArenaUnitTower::StartTrainingSlugs()
{
    _rig->StartTrainingSlugs();
}

void ArenaUnitTower::FinishTrainingSlugs()
{
    // The rig leaves its training pose only once the queue has stopped, so a tower with more to
    // train keeps working. The effect below plays either way.
    if (!_tower->Queue.IsTraining)
        _rig->FinishTrainingSlugs();
    _rig->StartUpgradeEffect(); // they are welcome
}
