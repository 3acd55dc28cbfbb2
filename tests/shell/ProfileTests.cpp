/*
 * Takes one profile through a lost level, a first and a second win and two matches, and checks
 * what each brings. Sum turns a response into a line of text, so that experience, items and a new
 * level are compared together. The calls build on one another: experience from the first win is
 * still there at the second, so their order matters.
 */
#include "data/ContentFolder.h"
#include "data/json/JsonRecords.h"
#include "schema/design_generated.h"
#include "shell/profile/SessionProfile.h"

#include <gtest/gtest.h>

// "experience items", then the level if it is a new one.
static std::string Sum(const Task<Profile::XResponseT>& given)
{
    const Profile::XResponseT received = given.Value();
    // A response without experience counts as empty; one with experience must also carry a list of
    // items, even if that is empty.
    if (!received.XpReceived)
        return "nothing";
    std::string text = std::to_string(received.XpReceived->front().XpReceived);
    for (const auto& item : *received.ItemsReceived)
        text += " " + *item.ResId;
    // Stays at 0 or below unless a new level was reached, and then the text ends after the items.
    const int level = received.XpReceived->front().NewLevel;
    return level > 0 ? text + ", level " + std::to_string(level) : text;
}

TEST(SessionProfile, RemembersWhatWasWonAndGrowsByIt)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    Data::JsonRecords records(content.SchemaFolder());
    const auto level = records.Read<Data::LevelSetupData>("LevelSetupData", R"({"LevelId": "level_garden",
        "FirstTimeRewards": [{"Category": "Building", "Rarity": "Normal", "ResId": "bldg_snowglobe"}]})",
                                                          "level");
    const auto island = records.Read<Data::IslandData>("IslandData", R"({"DropTableId": "droptable"})", "island");
    SessionProfile profile(*library);
    const auto win = [&](bool isFirstTime) {
        return Sum(profile.FinishLevel({level.get(), island.get(), 1, 0, isFirstTime, true}));
    };
    // Losing comes first, to show that it neither pays nor marks the level as completed.
    EXPECT_EQ(Sum(profile.FailLevel(level.get(), 0)), "nothing");
    EXPECT_FALSE(profile.HasCompletedNodeId("level_garden"));
    EXPECT_EQ(win(true), "30 bldg_snowglobe");
    EXPECT_TRUE(profile.HasCompletedNodeId("level_garden"));

    // The first win brought 30, so this one has to add at least 20 to reach the 50. Only the end
    // of the text is compared, which leaves the experience and items of a repeated win open.
    EXPECT_TRUE(win(false).ends_with(", level 2")) << "50 are reached";
    EXPECT_EQ(profile.NextLevelXP(), 100);
    EXPECT_EQ(profile.TutorialQueueIndex(), 2);

    using enum LocalGameOverReasonType;
    EXPECT_EQ(Sum(profile.FinishMPQuickPlayMatch(9, {{Forfeit}, 600}, 0)), "nothing");
    const std::string match = Sum(profile.FinishMPQuickPlayMatch(2, {{Loss}, 600}, 0));
    // The space keeps 400 from passing as 40, and whatever items follow are left open.
    EXPECT_TRUE(match.starts_with("40 ")) << "no more than the opponent's level is worth: " << match;
}
