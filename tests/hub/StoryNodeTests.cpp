#include "data/ContentFolder.h"
#include "data/QvDataLibrary.h"
#include "encounters/CavernSteps.h"
#include "engine/TestEngine.h"
#include "hub/stories/StoryNodeVisibilityController.h"
#include "schema/save_forms.h"

#include <gtest/gtest.h>

TEST(StoryNode, OpensWithItsZoneAndIsDoneWithItsStory)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    Data::LocalSaveDataT save;
    LocalProfile profile(save);
    profile.SetCurrentCavernId("cavern_earth");

    Engine game(TestOptions());
    Scene& scene = game.Scenes.Open("Hub", [&](Scene& hub) {
        hub.Services().Bind<LocalProfile>().Instance(profile);
        hub.Services().Bind<Data::QvDataLibrary>().Instance(*library);
        SceneObject &lock = hub.AddObject("Lock"), &bubble = hub.AddObject("Bubble");
        hub.AddObject("Node").AddWith<StoryNodeVisibilityController>([&](StoryNodeVisibilityController& node) {
            node.ScriptId = "ZONE_glow_gallery"; // not the first one
            node.WhenLocked = {{&lock}, {&bubble}};
            node.WhenUnlocked = {{&bubble}, {&lock}};
            node.WhenCompleted = {{}, {&bubble, &lock}};
        });
    });
    const auto shown = [&scene] {
        return std::string(scene.Find("Lock")->IsActive() ? "lock " : "") +
               (scene.Find("Bubble")->IsActive() ? "bubble" : "");
    };
    EXPECT_EQ(shown(), "lock ");
    for (const std::string& step : StepsOf(*library, "cavern_earth", "zone_glow_gallery"))
        profile.SetNodeIdCompleted(step);
    EXPECT_EQ(shown(), "bubble");
    profile.SetNodeIdCompleted("ZONE_glow_gallery");
    EXPECT_EQ(shown(), "");
}
