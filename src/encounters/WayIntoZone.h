#pragma once
#include "profile/LocalProfile.h"

#include <string>

namespace Data
{
struct QvDataLibrary;
struct WorldCavernData;
struct WorldZoneData;
} // namespace Data

// Whether the player may enter a zone, and what is missing: every screen that shows one asks this. Open is what costs
// nothing, what was bought, and what comes next on the way through its cavern. But a boss who was beaten has to be
// unlocked again.
struct WayIntoZone {
    bool IsOpen = false;
    std::string Missing; // in words, while it is closed
    // It can also be bought, after as many wins in its cavern since the boss there fell.
    int Wins = 0;
    int WinsNeeded = 0;
    int Price = 0; // coins

    bool CanBeBought() const { return !IsOpen && Wins >= WinsNeeded; }

    static WayIntoZone Find(const Data::WorldZoneData& zone, ILocalProfile& profile,
                            const Data::QvDataLibrary& library);
};

// Whether a zone or a story of the cavern is the first one there, or follows one that is done.
bool HasComeTo(const std::string& id, const Data::WorldCavernData& cavern, ILocalProfile& profile);
