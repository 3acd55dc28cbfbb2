#include "data/maps/MapProblems.h"

#include "base/Text.h"
#include "data/maps/UnreachablePlaces.h"

#include <algorithm>
#include <map>

namespace QvEd
{
namespace
{
constexpr int Player = 1, Enemy = 2; // the teams of a battle
} // namespace

std::vector<MapProblem> FindMapProblems(const SerializedMapData& map)
{
    std::vector<MapProblem> problems;
    for (const auto& [team, what] : {std::pair(Player, "The player has no nexus."), {Enemy, "The enemy has no nexus."}})
        if (std::ranges::find(map.nexii, team, &QvSim::MODNexus::TeamNumber) == map.nexii.end())
            problems.push_back({what, {}});
    const auto checkPlaces = [&](const auto& places, const char* name, int most) {
        if (std::ssize(places) > most)
            problems.push_back({Format("There is {0} too many: a battle has room for {1}.", name, most),
                                places[static_cast<std::size_t>(most)].Coord()});
        for (const auto& place : places)
            if (place.TeamNumber > Enemy)
                problems.push_back(
                    {Format("There is {0} of team {1}, but only teams 1 and 2 play.", name, place.TeamNumber),
                     place.Coord()});
    };
    checkPlaces(map.slots, "a slot", MostSlots);
    checkPlaces(map.resourcePatches, "a geyser", MostGeysers);
    for (const QvSim::UnreachablePlace& place : QvSim::FindUnreachablePlaces(map))
        problems.push_back({"There is " + place.Why + ".", place.Coord});
    return problems;
}

std::vector<std::string> FindNamesThatStandTwice(const SerializedMapData& map)
{
    std::map<std::string, int> counts;
    const auto count = [&counts](const auto& places) {
        for (const auto& place : places)
            if (!place.PositionId.empty())
                ++counts[place.PositionId];
    };
    count(map.slots);
    count(map.resourcePatches);
    count(map.waypoints);
    std::vector<std::string> names;
    for (const auto& [name, places] : counts)
        if (places > 1)
            names.push_back(name);
    return names;
}
} // namespace QvEd
