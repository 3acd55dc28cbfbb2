/*
 * Checks how fingers on the ground become clicks, drags and pinches. The fixture opens a scene
 * with a camera above a ground that carries both input modules, and a Listener writes what they
 * report into a single string. Since both modules write to the same string, each comparison covers
 * the order of events as well as their number.
 */
#include "base/Text.h"
#include "engine/TestEngine.h"
#include "engine/draw/Camera.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TouchArea.h"
#include "shell/developer/PointerInputModules.h"

#include <gtest/gtest.h>

namespace
{
// Writes down what it hears.
class Listener final : public Component, public ISinglePointerInputHandler, public IPinchInputHandler
{
public:
    std::string Heard;
    SinglePointerDrag LastDrag;

    void OnClick(Vector2, const Vector3&) override { Heard += "click "; }
    void OnDragStart(Vector2, const Vector3&) override { Heard += "drag "; }
    // Adds no word to Heard, so the expected text does not depend on how many steps a drag takes.
    void OnDrag(const SinglePointerDrag& drag) override { LastDrag = drag; }
    void OnDragEnd(Vector2, const Vector3&) override { Heard += "dragged "; }
    void OnPinchStart(const Pinch& pinch) override { Tell("pinch", pinch); }
    void OnPinchChange(const Pinch& pinch) override { Tell("change", pinch); }
    void OnPinchEnd(const Pinch& pinch) override { Tell("end", pinch); }

private:
    void Tell(const char* what, const Pinch& pinch) { Heard += Format("{0}:{1} ", what, int(pinch.ScreenGapDist)); }
};

struct PointerInput : testing::Test {
    ::Engine Engine{TestOptions()};
    ScriptedPlayer Player{Engine};
    Listener* Ear = nullptr;

    PointerInput()
    {
        Engine.Scenes.Open("Ground", [this](Scene& scene) {
            // Looks down from a height of 10. The tiny Z keeps the direction from being exactly
            // vertical, where an upward Y axis could not tell which way the picture is turned.
            scene.AddObject("Camera").Add<Camera>().Aim({0, 10, 0}, {0, -1, 0.001f});
            SceneObject& ground = scene.AddObject("Ground");
            ground.Add<TouchArea>().MakeGround();
            Ear = &ground.Add<Listener>();
            auto& single = ground.Add<SinglePointerInputModule>();
            for (int twice = 0; twice < 2; ++twice)
                single.AddHandler(*Ear); // is told once
            ground.Add<PinchInputModule>().AddHandler(*Ear);
        });
        Player.Wait();
    }
};
} // namespace

TEST_F(PointerInput, OneFingerClicksAndDrags)
{
    Player.Press({300, 200});
    Player.Drag({300, 200}, {400, 200});
    EXPECT_EQ(Ear->Heard, "click drag dragged ");
    EXPECT_GT(Ear->LastDrag.DeltaScreenPos().X, 0);
    // Only the size counts here, as the sign depends on how the camera is turned.
    EXPECT_GT(std::abs(Ear->LastDrag.DeltaWorldPos().X), 0);
}

TEST_F(PointerInput, TwoFingersPinchAndAThirdChangesNothing)
{
    // Fingers 0 and 1 are 300 - 200 = 100 apart, which gives pinch:100. The third finger's move
    // brings no "change". Lifting finger 0 ends the pinch at 100, and finger 3 at 250 starts a new
    // one with finger 1, still at 300, hence pinch:50.
    Player.PutDown(0, {200, 200});
    Player.PutDown(1, {300, 200});
    Player.PutDown(2, {300, 100});
    Player.Move(2, {300, 150});
    Player.Lift(2);
    Player.Lift(0);
    Player.PutDown(3, {250, 200});
    EXPECT_EQ(Ear->Heard, "pinch:100 drag dragged end:100 click pinch:50 ");
}
