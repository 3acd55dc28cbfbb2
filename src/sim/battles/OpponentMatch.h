#pragma once
#include "data/QvDataLibrary.h"
#include "sim/battles/BattleFile.h"

#include <array>
#include <cstdint>
#include <string>

namespace Data
{
class ContentFolder;
}

namespace QvSim
{

// Two computer opponents against each other, with equal loadouts: how we find out whether recipes, kinds and maps make
// for good battles. Each starts with the energy and the towers that its recipe gives it.
struct OpponentMatch {
    std::string Map;
    std::array<std::string, 2> Recipes; // of player 1 and player 2
    std::string Loadout;                // its kinds at their levels, without anything rolled

    struct Result {
        int Winner = 0; // a player's number; 0 when no nexus fell
        std::int64_t Frames = 0;
        std::int64_t LongestPause = 0; // frames in which one did nothing at all
        std::uint64_t Hash = 0;
    };
    // The first opponents let a player begin in peace: their pauses count from then on.
    static constexpr std::int64_t Opening = 3 * 60 * 10;
    static constexpr std::int64_t FrameLimit = 20 * 60 * 10; // 20 minutes

    // Both throw for unknown ids.
    BattleFile File(const Data::QvDataLibrary& library) const;
    Result Play(const Data::ContentFolder& content, const Data::QvDataLibrary& library) const;
};

struct SimEvent;
int ActorOf(const SimEvent& event); // the player who did something in it; 0 for what happens by itself

} // namespace QvSim
