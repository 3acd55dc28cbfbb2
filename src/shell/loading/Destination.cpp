#include "shell/loading/Destination.h"

#include "base/Text.h"
#include "data/Record.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "look/assets/MenuAssetLibrary.h"
#include "schema/design_generated.h"

namespace
{
// "Chillybean 2"
std::string NameOf(const Data::LevelSetupData& level, const Data::IslandData& island)
{
    int number = 0;
    for (const auto* id : Data::Each(island.LevelIds())) {
        ++number;
        if (Data::Text(id) == Data::Text(level.LevelId()))
            break;
    }
    return Format("{0} {1}", Data::Text(island.IslandName()), number);
}
} // namespace

Destination DestinationOf(const ArenaConfig& battle, Container& services)
{
    Container broughtAlong(&services);
    if (battle.ExtraBindings)
        battle.ExtraBindings(broughtAlong);
    Destination destination;
    const auto* level = broughtAlong.Find<const Data::LevelSetupData>();
    const auto* zone = broughtAlong.Find<const Data::WorldZoneData>();
    const auto* island = broughtAlong.Find<const Data::IslandData>();
    if (zone)
        destination.Name = Data::Text(zone->ZoneName());
    else if (level && island)
        destination.Name = NameOf(*level, *island);
    if (island)
        destination.Picture = services.Get<MenuAssetLibrary>().PostcardImages.TryGet(Data::Text(island->IslandId()));
    return destination;
}
