#pragma once
#include "engine/draw/Picture.h"

#include <optional>
#include <string>

class Container;
struct Lobby;

// Where a party is to play: an island, or a cavern in which its host is at home.
struct PartyPlace {
    std::string Name;
    PicturePtr Picture;
};

// None: this game doesn't know the place. The id may be anything, since other players send it.
std::optional<PartyPlace> FindPartyPlace(const std::string& id, Container& services);
std::string NameOfHost(const Lobby& lobby); // as it is shown
