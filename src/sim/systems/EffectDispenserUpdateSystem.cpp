#include "sim/systems/EffectDispenserUpdateSystem.h"

#include "sim/managers/EffectDispenserManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void EffectDispenserUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    EntityTable<EffectDispenser>& table = World.Managers.EffectDispensers->Table;
    for (int i = 0; i < table.Count(); ++i) {
        table[i].Update(deltaSeconds);
        if (!table[i].IsActive()) // one without a duration ends here, unannounced
            table.TryMarkForRecycle(table[i].Ref);
    }
}

} // namespace QvSim
