#pragma once
#include "profile/LocalProfile.h"

#include <string>

namespace Data
{
struct WorldCavernData;
}

// What the player has to do before a zone of the cavern opens on the square. An id that stands there twice counts where
// it is open; one that doesn't is always locked.
struct WayIntoZone {
    bool IsListed = false;
    bool IsOpen = false;
    std::string Missing; // the next zone or story on the way, if there is any

    static WayIntoZone Find(const std::string& zoneId, const Data::WorldCavernData& cavern, ILocalProfile& profile);
};
