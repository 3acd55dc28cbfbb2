#include "editor/map/MapProblems.h"

#include "data/maps/UnreachablePlaces.h"
#include "sim/players/TeamNumber.h"

namespace QvEd
{
std::vector<MapProblem> FindMapProblems(const SerializedMapData& map)
{
    std::vector<MapProblem> problems;
    const auto check = [&](QvSim::TeamNumber team, const char* what) {
        if (std::ranges::find(map.nexii, team.Value, &QvSim::MODNexus::TeamNumber) == map.nexii.end())
            problems.push_back({what, {}});
    };
    check(QvSim::TeamNumber::HomeTeam, "The player has no nexus.");
    check(QvSim::TeamNumber::AwayTeam, "The enemy has no nexus.");
    for (const QvSim::UnreachablePlace& place : QvSim::FindUnreachablePlaces(map))
        problems.push_back({"There is " + place.Why + ".", place.Coord});
    return problems;
}
} // namespace QvEd
