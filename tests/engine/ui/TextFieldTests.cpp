#include "engine/TestEngine.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/TextField.h"

#include <gtest/gtest.h>

// A code that somebody mends in the middle.
TEST(TextField, TakesNothingMoreWhenItIsFull)
{
    Engine engine(TestOptions());
    Scene& scene = engine.Scenes.Open("Test", [](Scene&) {});
    auto& field = scene
                      .AddObject("Canvas",
                                 [](SceneObject& canvas) {
                                     canvas.Add<ScreenCanvas>();
                                     canvas.AddChild("Code").Add<TextField>().GreatestLength = 6;
                                 })
                      .GetBelow<TextField>()[0];
    field.OnTyped("PÖND12");
    for (int i = 0; i < 3; ++i)
        field.OnKey(Key::Left);
    field.OnTyped("XY");
    EXPECT_EQ(field.Get(), "PÖND12");
    field.OnKey(Key::Backspace);
    field.OnTyped("\nXY");
    EXPECT_EQ(field.Get(), "PÖXD12");
}
