#pragma once
#include "arena/views/ArenaTower.h"

class SlugTowerRig;
namespace QvSim
{
class UnitTower;
}

// A slug tower. Made with the slot's view it stands on.
class ArenaUnitTower final : public ArenaTower
{
public:
    void Inject(Container& services) override;
    void Awake() override;

    const QvSim::UnitTower& Tower() const { return *_tower; }

    void OnHealthChanged(const QvSim::Damage& damage);
    void StartTrainingSlugs();
    void FinishTrainingSlugs();

private:
    const QvSim::UnitTower* _tower = nullptr;
    SlugTowerRig* _rig = nullptr; // a part of the same template
};
Template ArenaUnitTowerTemplate();
