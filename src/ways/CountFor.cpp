#include "ways/CountFor.h"

#include "engine/container/Container.h"
#include "schema/design_generated.h"

void CountFor(Data::Record<Data::LevelSetupData> level, Data::Record<Data::IslandData> island, ArenaConfig& battle)
{
    battle.ExtraBindings = [level, island](Container& arena) {
        arena.Bind<const Data::LevelSetupData>().Instance(*level);
        if (island)
            arena.Bind<const Data::IslandData>().Instance(*island);
    };
}

void CountFor(Data::Record<Data::WorldZoneData> zone, ArenaConfig& battle)
{
    battle.ExtraBindings = [zone](Container& arena) { arena.Bind<const Data::WorldZoneData>().Instance(*zone); };
}
