/*
 * Joins a simulated defense tower to the shared tower view: Inject fetches the entity, Awake hands
 * its body, construction, icon and level to Show and attaches the view to its slot, and Recoil
 * plays a motion on the rig.
 */
#include "arena/views/ArenaDefenseTower.h"

#include "arena/views/ArenaTowerSlot.h"
#include "engine/container/Container.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/DefenseTower.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "stage/rigs/DefenseTowerRig.h"

Template ArenaDefenseTowerTemplate()
{
    return ArenaTower::MakeTemplate("DefenseTower", [](SceneObject& object) {
        object.Add<ArenaDefenseTower>();
        AddBuildingBody<DefenseTowerRig>(object);
    });
}

void ArenaDefenseTower::Inject(Container& services)
{
    // The base gets the container too, before Awake uses its Services().
    ArenaTower::Inject(services);
    _tower = &services.Get<const QvSim::DefenseTower>();
}

void ArenaDefenseTower::Awake()
{
    Show({.Entity = _tower,
          .Body = &_tower->Body,
          .Construction = &_tower->ConstructionOperation,
          .Picture = Services().Get<ArenaAssetLibrary>().DefenseTowerIcons.TryGet(_tower->ResId()),
          .Level = _tower->TowerData().BLevel});
    Slot()->AttachTower(*this);
}

void ArenaDefenseTower::Recoil()
{
    Rig().Play(Motions::Recoil);
}
