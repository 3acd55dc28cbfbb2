/*
 * Checks which camera is shown while scenes with cameras of their own are loaded on top of one
 * another and unloaded: the highest priority wins, and among equals the one loaded last.
 */
#include "engine/TestEngine.h"

#include <gtest/gtest.h>

TEST(SceneCameras, ShowTheForemostAndComeAndGoWithTheirScenes)
{
    Engine engine(TestOptions());
    const auto withCamera = [&engine](std::string name, int priority) {
        // Name and priority are copied, since the builder runs later, when the scene is loaded.
        engine.Scenes.Register(name, [name, priority](Scene& scene) {
            scene.AddObject(name + " Camera").Add<Camera>().Priority = priority;
        });
    };
    withCamera("Battle", 0);
    withCamera("Menu", 0);
    withCamera("Story", 5);
    const auto shown = [&engine] {
        // Comes first, so that the loading and unloading asked for before is done when the camera
        // is looked up.
        engine.Step();
        const Camera* camera = WorldPainter::ActiveCamera(engine.Scenes.GetHooks());
        return camera ? camera->Object().Name : "none";
    };
    EXPECT_EQ(shown(), "none");
    engine.Scenes.LoadOnTop("Story");
    engine.Scenes.LoadOnTop("Battle");
    EXPECT_EQ(shown(), "Story Camera") << "a lower one changes nothing";
    engine.Scenes.Unload("Story");
    EXPECT_EQ(shown(), "Battle Camera");
    engine.Scenes.LoadOnTop("Menu");
    EXPECT_EQ(shown(), "Menu Camera") << "the later of equals";
    engine.Scenes.Unload("Menu");
    EXPECT_EQ(shown(), "Battle Camera");
}
