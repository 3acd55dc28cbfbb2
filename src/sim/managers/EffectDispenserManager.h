#pragma once
#include "sim/entities/EffectDispenser.h"
#include "sim/entities/EntityTable.h"

namespace QvSim
{

struct AreaImpactEffectDI;

class EffectDispenserManager final : public IDispenserListener
{
public:
    explicit EffectDispenserManager(SimWorld& world);

    EntityTable<EffectDispenser>& Table;
    // None when the table is full.
    EffectDispenser* SpawnDispenser(const AreaEffectDispenserDI& data, TeamNumber team, FixedVector2 position,
                                    int damageInputValue);
    // On the slugs around a place, at once.
    void ApplyAreaImpact(const AreaImpactEffectDI& impact, TeamNumber team, FixedVector2 position,
                         int damageInputValue);

    void Expired(EffectDispenser& dispenser) override;

private:
    SimWorld& _world;
};

} // namespace QvSim
