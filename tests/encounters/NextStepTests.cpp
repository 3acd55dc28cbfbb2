#include "data/ContentFolder.h"
#include "encounters/CampaignProgress.h"
#include "encounters/CavernSteps.h"
#include "encounters/NextStep.h"
#include "schema/design_generated.h"
#include "schema/save_forms.h"

#include <gtest/gtest.h>

using enum NextStep::Kind;

// Somebody's whole way, with what calls at each point of it.
TEST(NextStep, FollowsVictoriesStoriesAndCaverns)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    Data::LocalSaveDataT save;
    LocalProfile player{save};
    player.SetCurrentCavernId("cavern_earth");
    player.SetPlayerLevel(1);

    struct Case {
        std::vector<const char*> Done;
        int Level;
        NextStep Expected;
    };
    for (const Case& c : {
             Case{{}, 1, {Stage, "level_chapter1_stage1"}},
             Case{{"level_chapter1_stage1"}, 1, {Stage, "level_chapter1_stage2"}},
             Case{{"level_chapter1_stage2"}, 1, {Zone, "zone_mossy_hall"}}, // stage 3 is two levels above
             Case{{}, 2, {Stage, "level_chapter1_stage3"}},
         }) {
        for (const char* node : c.Done)
            player.SetNodeIdCompleted(node);
        player.SetPlayerLevel(c.Level);
        EXPECT_EQ(NextStep::Find(player, *library), c.Expected) << NextStep::Find(player, *library).Id;
    }
    player.SetPlayerLevel(1);
    for (const std::string& step : StepsOf(*library, "cavern_earth")) {
        EXPECT_EQ(NextStep::Find(player, *library), NextStep(step.starts_with("zone_") ? Zone : Story, step));
        player.SetNodeIdCompleted(step);
    }
    EXPECT_EQ(NextStep::Find(player, *library), NextStep(Stage, "level_chapter1_stage3")) << "there is nothing else";

    player.UnlockWorldCavern("cavern_frost");
    EXPECT_EQ(NextStep::Find(player, *library), NextStep(Cavern, "cavern_frost"));
    player.SetCurrentCavernId("cavern_frost");
    EXPECT_EQ(NextStep::Find(player, *library), NextStep(Zone, "zone_ice_cellar"));

    for (const auto& level : CampaignLevels(*library))
        player.SetNodeIdCompleted(Data::Text(level->LevelId()));
    for (const std::string& step : StepsOf(*library, "cavern_frost"))
        player.SetNodeIdCompleted(step);
    EXPECT_EQ(NextStep::Find(player, *library), NextStep());
}
