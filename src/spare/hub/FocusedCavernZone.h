#pragma once

class CavernHubZone;

// The zone that the player looks at, for whoever is told of it.
struct FocusedCavernZone {
    explicit FocusedCavernZone(CavernHubZone& zone) : Zone(zone) {}

    CavernHubZone& Zone;
};
