#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/Gorvald.h"
#include "sim/events/GorvaldEvents.h"

namespace QvSim
{

class SimWorld;

class GorvaldManager final : public IGorvaldListener
{
public:
    explicit GorvaldManager(SimWorld& world);

    EntityTable<Gorvald>& Table;
    Gorvald* SpawnGorvald(const Gorvald::Config& config); // none when the table is full

    // One that was destroyed lies where it fell for a while. Its successor comes to life ten seconds after the death.
    void GorvaldDespawned(Gorvald& gorvald, GorvaldDespawnConfig config, bool autoRespawn);
    void UseAbility(Gorvald& gorvald, const GorvaldAbility& ability);
    void Update(Fixed deltaSeconds); // once a frame: those who wait for their return

    void MovedToTowerSlot(Gorvald& gorvald, EntityRef slot, FixedVector2 slotPosition) override;
    void MovedToNexus(Gorvald& gorvald, FixedVector2 nexusPosition) override;
    void TookDamage(Gorvald& gorvald, const Damage& amount, int remainingHealth) override;
    void ReadyToDespawnOnDeath(Gorvald& gorvald) override;

private:
    struct Respawn {
        SingleTimer Timer;
        Gorvald::Config Config;

        using State = StateOf<&Respawn::Timer, &Respawn::Config>;
    };

    SimWorld& _world;
    std::vector<Respawn> _respawns; // in the order of the deaths

public:
    using State = StateOf<&GorvaldManager::_respawns>;
};

} // namespace QvSim
