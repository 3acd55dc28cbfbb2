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
    for (const auto& [team, who] : {std::pair(Player, "The player"), {Enemy, "The enemy"}}) {
        const auto count = std::ranges::count(map.nexii, team, &QvSim::MODNexus::TeamNumber);
        if (count != 1)
            problems.push_back({Format("{0} has {1}.", who, count == 0 ? "no nexus" : "more than one nexus"), {}});
    }
    // Slugs come from towers. An opponent can do without: a script sends it some.
    if (std::ranges::none_of(map.slots,
                             [](const auto& slot) { return slot.TeamNumber == Player && !slot.MultiplayerOnly; }))
        problems.push_back({"The player has no slot to build a tower on.", {}});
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

std::string FindWantOfGorvaldAreas(const SerializedMapData& map)
{
    if (const auto wanted = map.slots.size() + map.nexii.size(); map.gorvaldAreas.size() < wanted)
        return Format("Gorvalds can only go where a Gorvald Area is free: this map has {0} for {1} slots and nexuses.",
                      map.gorvaldAreas.size(), wanted);
    return "";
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
