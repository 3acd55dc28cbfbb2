/*
 * Gathers what keeps a map from being played, and separately words a hint about waypoints that it
 * lacks. FindMapProblems doesn't stop at the first problem but lists them in a fixed order:
 * nexuses, slots, geysers, then unreachable places. The hint takes the ids named in the opponents'
 * recipes, strikes out those that the map has, and tells what remains.
 */
#include "editor/map/MapProblems.h"

#include "base/Text.h"
#include "data/QvDataLibrary.h"
#include "data/maps/UnreachablePlaces.h"
#include "schema/design_generated.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/TowerSlot.h"
#include "sim/players/TeamNumber.h"

#include <ranges>
#include <set>

namespace QvEd
{
std::vector<MapProblem> FindMapProblems(const SerializedMapData& map)
{
    std::vector<MapProblem> problems;
    // One nexus of the team is enough. A missing one has no tile to point to, so the problem
    // concerns the whole map.
    const auto check = [&](QvSim::TeamNumber team, const char* what) {
        if (std::ranges::find(map.nexii, team.Value, &QvSim::MODNexus::TeamNumber) == map.nexii.end())
            problems.push_back({what, {}});
    };
    check(QvSim::TeamNumber::HomeTeam, "The player has no nexus.");
    check(QvSim::TeamNumber::AwayTeam, "The enemy has no nexus.");
    const auto checkPlaces = [&](const auto& places, const char* name, int most) {
        // Told once for each kind, however many are over, and at the first place beyond the limit:
        // if there were room for 8, places[8] would be the ninth.
        if (std::ssize(places) > most)
            problems.push_back({Format("There is {0} too many: a battle has room for {1}.", name, most),
                                places[static_cast<std::size_t>(most)].Coord()});
        // Here each wrong place is told by itself, so that the designer can find them all by their
        // tiles.
        for (const auto& place : places)
            if (place.TeamNumber > QvSim::TeamNumber::AwayTeam.Value)
                problems.push_back(
                    {Format("There is {0} of team {1}, but only teams 1 and 2 play.", name, place.TeamNumber),
                     place.Coord()});
    };
    checkPlaces(map.slots, "a slot", QvSim::TowerSlot::PoolSize);
    checkPlaces(map.resourcePatches, "a geyser", QvSim::ResourceGeyser::PoolSize);
    // Why is set into the middle of a sentence, so it has to be a phrase such as "a slot that …",
    // without a full stop.
    for (const QvSim::UnreachablePlace& place : QvSim::FindUnreachablePlaces(map))
        problems.push_back({"There is " + place.Why + ".", place.Coord});
    return problems;
}

std::string TellMissingWaypoints(const SerializedMapData& map, const Data::QvDataLibrary& library)
{
    // The same waypoint may occur in several tasks; the set names it once and keeps the names
    // sorted.
    std::set<std::string> missing;
    for (const auto& recipe : library.AiRecipes.AllDataValues())
        for (const auto* task : Data::Each(recipe->AIScriptableTask()))
            for (const auto* id : Data::Each(task->WaypointIds()))
                missing.insert(id->str());
    // A place of any of the three kinds satisfies an id, and ids that nobody looks for are passed
    // over.
    const auto eraseThoseOf = [&missing](const auto& places) {
        for (const auto& place : places)
            missing.erase(place.PositionId);
    };
    eraseThoseOf(map.waypoints);
    eraseThoseOf(map.slots); // slugs can be sent to these, too
    eraseThoseOf(map.resourcePatches);
    // Keeps the sentence short when much is missing: of six ids the first four are named, followed
    // by "and 2 others".
    constexpr std::size_t mostNames = 4;
    std::string names;
    for (const std::string& id : missing | std::views::take(mostNames))
        names += (names.empty() ? "" : ", ") + id;
    if (missing.size() > mostNames)
        names += Format(" and {0} others", missing.size() - mostNames);
    return names.empty() ? "" : " Some opponents look for waypoints that it lacks: " + names + ".";
}
} // namespace QvEd
