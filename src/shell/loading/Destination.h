#pragma once
#include "engine/draw/Picture.h"

#include <string>

class Container;
struct ArenaConfig;

// Where a loading screen leads; empty: home.
struct Destination {
    PicturePtr Picture;
    std::string Name;
};

// Named after what the battle brings along for its scene: a level with its island, or a zone.
Destination DestinationOf(const ArenaConfig& battle, Container& services);
