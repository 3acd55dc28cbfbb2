#pragma once
#include "encounters/ArenaConfig.h"

class Container;
struct Network_PlayerLoadout;
struct TeamColor;

// The battle that the host of the party has chosen: he and a computer opponent, the same on every device. The others
// come in while it runs. None when the level is unknown, or the host brings no Gorvald.
std::optional<ArenaConfig> GenerateMPArenaConfig(Container& services);

// A human of the party as he comes into a battle, with what he has shown to all. Throws when he brings no Gorvald.
ArenaPlayerConfig GeneratePlayerConfig(int networkPlayer, const Network_PlayerLoadout& shown, Container& services);

// What the host wears, or his friend, however many were here before that one: numbers in the party only grow.
const TeamColor& ColorsInParty(int networkPlayer, Container& services);
