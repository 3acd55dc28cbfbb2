#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/OpponentMatch.h"
#include "sim/entities/UnitGroup.h"
#include "sim/events/SlugEvents.h"

#include <gtest/gtest.h>

using namespace QvSim;

// A short form of `battle --tournament`: two opponents of the campaign on each map.
TEST(OpponentMatch, EndsOnEveryMapAndAlwaysAlike)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    struct Case {
        const char* Map;
        const char* First;
        const char* Second;
        const char* Loadout;
    };
    for (const Case& c : {
             Case{"map_first_steps", "ai_sleepy", "ai_curious", "loadout_meadow_1"},
             Case{"map_pond_bend", "ai_curious", "ai_hoarder", "loadout_meadow_3"},
             Case{"map_two_bridges", "ai_hoarder", "ai_swarmer", "loadout_frost_1"},
             Case{"map_snowball_alley", "ai_tinkerer", "ai_rusher", "loadout_frost_2"},
             Case{"map_crossroads", "ai_swarmer", "ai_schemer", "loadout_ember_1"},
             Case{"map_crumble_castle", "ai_schemer", "ai_crumble", "loadout_ember_3"},
             Case{"map_crumble_castle", "ai_tinkerer", "ai_frosty", "loadout_meadow_2"}, // no room, and small armies
         }) {
        const OpponentMatch match{c.Map, {c.First, c.Second}, c.Loadout};
        const OpponentMatch::Result result = match.Play(content, *library);
        EXPECT_NE(result.Winner, 0) << c.Map;
        EXPECT_LE(result.LongestPause, 450) << c.Map << ": one of them stood idle";
        EXPECT_EQ(result.Hash, match.Play(content, *library).Hash) << c.Map;
    }
}

// Whoever defends near home sends each slug as soon as it is trained, unless something else is more urgent meanwhile.
// Here both are under heavy attack, so they do it more often than against a player.
TEST(OpponentMatch, GathersSquadsFromTheFourthLevelOn)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    int groups = 0;
    int loners = 0;
    for (const OpponentMatch& match : {
             OpponentMatch{"map_snowball_alley", {"ai_tinkerer", "ai_rusher"}, "loadout_frost_1"},
             OpponentMatch{"map_crossroads", {"ai_rusher", "ai_frosty"}, "loadout_frost_3"},
             OpponentMatch{"map_soup_kettle", {"ai_schemer", "ai_crumble"}, "loadout_ember_2"},
         }) {
        Battle battle(match.File(*library), content, *library);
        while (!battle.IsOver() && battle.Frame < OpponentMatch::FrameLimit) {
            battle.PlayFrame();
            for (const SimEvent* event : battle.World().Events.AllEvents())
                if (const auto* departure = event->As<GroupSpawnedEvent>()) {
                    ++groups;
                    loners += departure->Group->Count() == 1;
                }
        }
    }
    EXPECT_LT(2 * loners, groups) << loners << " of " << groups << " go alone";
}
