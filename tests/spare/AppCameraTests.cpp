/*
 * Adds cameras of different priority to one scene and checks after each step which of them is
 * switched on and which one the manager reports as the base camera.
 */
#include "engine/TestEngine.h"
#include "spare/engine/AppCameraManager.h"

#include <gtest/gtest.h>

TEST(AppCameras, OnlyTheHighestIsSwitchedOn)
{
    using enum AppCameraManager::AppCameraType;
    ::Engine engine{TestOptions()};
    Scene& scene = engine.Scenes.Open("App", [](Scene& made) { made.Services().Bind<AppCameraManager>().Value(); });
    const auto add = [&](const char* name, int priority, AppCameraManager::AppCameraType type) -> SceneObject& {
        SceneObject& object = scene.AddObject(name);
        object.Add<Camera>();
        object.AddWith<ManagedSceneCamera>([&](ManagedSceneCamera& made) {
            made.Priority = priority;
            made.CameraType = type;
        });
        return object;
    };
    // Gives the names of the active cameras in a fixed order, then the base camera if there is
    // one. "Loading " without a "for" part means that a Loading camera is shown but does not count
    // as a base camera.
    const auto shown = [&] {
        std::string names;
        for (const char* name : {"Menu", "Loading", "Arena"})
            if (const SceneObject* object = scene.Find(name); object && object->Get<Camera>()->IsActive())
                names += std::string(name) + " ";
        const Camera* base = scene.Services().Get<AppCameraManager>().ActiveBaseCamera().Value();
        return names + (base ? "for " + base->Object().Name : "");
    };
    add("Menu", 1, MenuOrGameplay);
    EXPECT_EQ(shown(), "Menu for Menu");
    SceneObject& loading = add("Loading", 9, Loading);
    EXPECT_EQ(shown(), "Loading ");
    SceneObject& arena = add("Arena", 2, MenuOrGameplay);
    EXPECT_EQ(shown(), "Loading ");
    // With priority 9 out of the way, the next highest takes over: Arena with 2 before Menu with
    // 1.
    loading.SetActive(false);
    EXPECT_EQ(shown(), "Arena for Arena");
    arena.Destroy();
    EXPECT_EQ(shown(), "Menu for Menu");
}
