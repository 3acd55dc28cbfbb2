#include "data/ContentFolder.h"
#include "encounters/CampaignProgress.h"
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
             Case{{}, 2, {Stage, "level_chapter1_stage3"}}, Case{{"zone_mossy_hall"}, 1, {Zone, "zone_glow_gallery"}},
             Case{{"zone_glow_gallery"}, 1, {Story, "hub_earth"}}, Case{{"hub_earth"}, 1, {Zone, "zone_grumblers_den"}},
             Case{{"zone_grumblers_den"}, 1, {Stage, "level_chapter1_stage3"}}, // there is nothing else
         }) {
        for (const char* node : c.Done)
            player.SetNodeIdCompleted(node);
        player.SetPlayerLevel(c.Level);
        EXPECT_EQ(NextStep::Find(player, *library), c.Expected) << NextStep::Find(player, *library).Id;
    }

    player.UnlockWorldCavern("cavern_frost");
    EXPECT_EQ(NextStep::Find(player, *library), NextStep(Cavern, "cavern_frost"));
    player.SetCurrentCavernId("cavern_frost");
    EXPECT_EQ(NextStep::Find(player, *library), NextStep(Zone, "zone_ice_cellar"));

    for (const auto& level : CampaignLevels(*library))
        player.SetNodeIdCompleted(Data::Text(level->LevelId()));
    for (const char* node : {"zone_ice_cellar", "hub_frost", "zone_puddle_lab"})
        player.SetNodeIdCompleted(node);
    EXPECT_EQ(NextStep::Find(player, *library), NextStep());
}
