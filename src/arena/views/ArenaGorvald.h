#pragma once
#include "arena/views/PlainView.h"
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/framework/ConfigurableBehaviour.h"
#include "sim/events/GorvaldEvents.h"

struct ArenaGorvaldConfig {
    const QvSim::Gorvald* Gorvald = nullptr;
};

// A player's Gorvald. Comes from a pool: see LifecycleFactory.
class ArenaGorvald final : public ConfigurableBehaviour<ArenaGorvaldConfig, ArenaGorvald>
{
public:
    const QvSim::Gorvald* CurrentGorvald() const { return _gorvald; }

    void PlayIntroLine();
    void PlayAbilityLine();
    void OnUsedAbility();
    void OnHealthChanged(const QvSim::Damage& damage);
    // Vanishes and appears in its area again; its flag stands at the slot, or at the nexus without one.
    void MoveToPosition(FixedVector2 flagPosition, FixedVector2 areaPosition, std::uint64_t slotRefId);
    void StartDespawn(QvSim::GorvaldDespawnConfig::Style disappearStyle);
    void Finish(); // back into the pool

private:
    void DoConfigure(const ConfigRequest<ArenaGorvaldConfig>& request,
                     const Lifecycle<ArenaGorvald>& lifecycle) override;

    const QvSim::Gorvald* _gorvald = nullptr;
};
Template ArenaGorvaldTemplate();
