#pragma once
#include "arena/views/ArenaTower.h"

namespace QvSim
{
class DefenseTower;
}

// A defense tower. Made with the slot's view it stands on.
class ArenaDefenseTower final : public ArenaTower
{
public:
    void Inject(Container& services) override;
    void Awake() override;

    const QvSim::DefenseTower& Tower() const { return *_tower; }

    void OnHealthChanged(const QvSim::Damage& damage) { ShowDamage(damage, true); }
    void OnMaxHealthChanged(int /*newMaxHealth*/) { RefreshHealthBar(); }
    void Recoil(); // it has fired

private:
    const QvSim::DefenseTower* _tower = nullptr;
};
Template ArenaDefenseTowerTemplate();
