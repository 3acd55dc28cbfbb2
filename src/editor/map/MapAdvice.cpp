/*
 * Puts together up to three pieces of advice: names that stand twice, what FindWantOfGorvaldAreas
 * tells, and waypoints that the opponents' recipes name but the map lacks. A check adds text only
 * when it finds something, so the result stays empty when none does. Each piece brings its own
 * leading blank and can be appended whatever came before.
 */
#include "editor/map/MapAdvice.h"

#include "base/Text.h"
#include "data/QvDataLibrary.h"
#include "data/maps/MapProblems.h"
#include "schema/design_generated.h"

#include <set>

namespace QvEd
{
namespace
{
// Puts the comma before each name but the first, so that none is left over at the end: "a, b, c".
template <class Names>
std::string Listed(const Names& names)
{
    std::string text;
    for (const std::string& name : names)
        text += (text.empty() ? "" : ", ") + name;
    return text;
}

// Opponents name slots as well, but those are of single maps; these are for all.
std::set<std::string> MissingWaypoints(const SerializedMapData& map, const Data::QvDataLibrary& library)
{
    // A set, since several tasks can name the same waypoint: it is told once, and the names come
    // out sorted.
    std::set<std::string> missing;
    for (const auto& recipe : library.AiRecipes.AllDataValues())
        for (const auto* task : Data::Each(recipe->AIScriptableTask()))
            for (const auto* id : Data::Each(task->WaypointIds()))
                if (id->string_view().starts_with("way_"))
                    missing.insert(id->str());
    // Only the id has to match, whatever kind of place bears it. Erasing an id that is not in the
    // set does nothing.
    const auto eraseThoseOf = [&missing](const auto& places) {
        for (const auto& place : places)
            missing.erase(place.PositionId);
    };
    eraseThoseOf(map.waypoints);
    eraseThoseOf(map.slots); // slugs can be sent to these, too
    eraseThoseOf(map.resourcePatches);
    return missing;
}
} // namespace

std::string AdviseOn(const SerializedMapData& map, const Data::QvDataLibrary& library)
{
    std::string advice;
    if (const auto twice = FindNamesThatStandTwice(map); !twice.empty())
        advice += Format(" Only the first place of a name counts, and these stand twice: {0}.", Listed(twice));
    if (const std::string want = FindWantOfGorvaldAreas(map); !want.empty())
        advice += " " + want;
    if (const auto missing = MissingWaypoints(map, library); !missing.empty())
        advice += Format(" Some opponents look for waypoints that it lacks: {0}.", Listed(missing));
    return advice;
}
} // namespace QvEd
