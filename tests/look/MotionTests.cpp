/*
 * Steps the game by exact times and checks where moving, growing and leaving objects are at each
 * moment. SetUp builds a single panel, Thing, on a canvas; each test gives it one kind of motion,
 * then moves time on with Game.Step or Player.Wait.
 */
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/AfterImage.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"

#include <gtest/gtest.h>

namespace
{
struct Motion : testing::Test {
    Engine Game{TestOptions()};
    ScriptedPlayer Player{Game};
    SceneObject* Thing = nullptr;

    void SetUp() override
    {
        Game.Scenes.Open("Motion", [this](Scene& scene) {
            Thing = &AddPanel(AddScreenCanvas(scene, "Canvas").Object(), "Thing", {400, 200});
        });
        Player.Wait();
    }
};
} // namespace

TEST_F(Motion, ABouncerTurnsAtItsEnds)
{
    Thing->Add<SimpleUITransformBouncer>();
    const float start = Thing->LocalPosition().Y;
    Game.Step(0.5);
    EXPECT_NEAR(Thing->LocalPosition().Y, start - 15, 0.01);
    // The way is 30 units long, and half of it took 0.5 seconds. What goes beyond the end is
    // dropped, not carried into the way back, so one more second brings it exactly to the start.
    Game.Step(3); // far past the end
    EXPECT_NEAR(Thing->LocalPosition().Y, start - 30, 0.01);
    Game.Step(1);
    EXPECT_NEAR(Thing->LocalPosition().Y, start, 0.01);
}

TEST_F(Motion, WhatScalesInStartsAnewEachTimeItIsShown)
{
    Thing->Add<UIAnimatorScaleIn>();
    // The second round starts from the tiny scale only if switching off and on has reset it. The
    // step of a whole second goes far past the end, where the scale must be exactly 1.
    for (int time = 0; time < 2; ++time) {
        EXPECT_FLOAT_EQ(Thing->LocalScale().X, 0.00001f);
        Game.Step(0.125);
        EXPECT_FLOAT_EQ(Thing->LocalScale().X, 0.5f);
        Game.Step(1);
        EXPECT_EQ(Thing->LocalScale().X, 1);
        Thing->SetActive(false);
        Thing->SetActive(true);
    }
}

TEST_F(Motion, AScreenSlidesToItsPlaceAndStaysThere)
{
    const Vector2 place = Thing->Rect()->AnchoredPosition();
    AddScreenEntrance(*Thing);
    EXPECT_EQ(Thing->Rect()->AnchoredPosition(), place + Vector2(40, 0));
    Player.Wait(0.3);
    EXPECT_EQ(Thing->Rect()->AnchoredPosition(), place);
    // This time it is stopped before any time has passed. It must then stand at its place and not
    // 40 units beside it.
    Thing->SetActive(false);
    Thing->SetActive(true);
    Thing->SetActive(false); // on its way
    EXPECT_EQ(Thing->Rect()->AnchoredPosition(), place);
}

// Who closes a window may destroy it at once; the player still sees it leave.
TEST_F(Motion, AnAfterImageOutlivesItsObject)
{
    // Counts the indices in the draw list; 0 means that nothing at all is drawn.
    const auto seen = [this] { return Game.Graphics.List().Indices().size(); };
    EXPECT_GT(seen(), 0U);
    // Has to come before Destroy, as it needs the object that it leaves an image of.
    LeaveAfterImage(*Thing);
    Thing->Destroy();
    Player.Wait();
    EXPECT_GT(seen(), 0U);
    Player.Wait(0.2);
    EXPECT_EQ(seen(), 0U);
    EXPECT_FALSE(Player.TryFind("Leaving"));
}
