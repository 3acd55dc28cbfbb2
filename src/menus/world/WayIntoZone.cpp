#include "menus/world/WayIntoZone.h"

#include "schema/design_generated.h"

#include <strings.h>

WayIntoZone WayIntoZone::Find(const std::string& zoneId, const Data::WorldCavernData& cavern, ILocalProfile& profile)
{
    WayIntoZone way;
    bool isBeforeDone = true;
    for (const auto* step : Data::Each(cavern.ZoneIds())) {
        const std::string id = Data::Text(step);
        if (strcasecmp(id.c_str(), zoneId.c_str()) == 0) {
            way.IsListed = true;
            way.IsOpen |= isBeforeDone;
        }
        isBeforeDone = profile.HasCompletedNodeId(id);
        if (!isBeforeDone && way.Missing.empty())
            way.Missing = id;
    }
    return way;
}
