/*
 * Drives the camera composer through layers of differing height and reads the result from the
 * scene camera's Y. The composer shows the layer of highest priority. A layer's EaseApply or
 * EaseRemove turns the change into a glide that advances with Engine.Step; without an ease the
 * change is immediate. Offsets are added on top of the layer shown. Since the layers look straight
 * down, a height between two of them tells how far a glide has come.
 */
#include "engine/TestEngine.h"
#include "stage/camera/CameraComposer.h"
#include "stage/camera/SimpleVirtualCameraAdapter.h"

#include <gtest/gtest.h>

// Layers here look straight down from a height that tells them apart.
struct CameraComposerTest : testing::Test {
    CameraComposerTest()
    {
        Engine.DrawsFrames = false;
        Engine.Scenes.Open("World", [this](Scene& scene) {
            Camera = &scene.AddObject("Camera").Add<::Camera>();
            // The adapter needs the camera made just above, and it is bound before the composer is
            // added, so that it is there from the composer's start.
            scene.Services().Bind<SimpleVirtualCameraAdapter, IVirtualCameraAdapter>().Value(*Camera);
            Composer = &scene.AddObject("Composer").Add<CameraComposer>();
        });
    }
    static CameraOrientation At(float height) { return CameraOrientation::LookAt({0, height, 0}, {}); }
    // Linear and one second long, so half a second is halfway: from 10 to 20 that is 15.
    static std::optional<EaseAction> InOneSecond() { return EaseAction{EaseLinear, FixedTimeEaseDurationModulator(1)}; }
    float Height() const { return Camera->Object().Position().Y; }

    ::Engine Engine{TestOptions()};
    ::Camera* Camera = nullptr;
    CameraComposer* Composer = nullptr;
};

TEST_F(CameraComposerTest, ShowsTheHighestLayerAndGlidesWhereItHasAnEase)
{
    CameraOrientationLayer player, intro, below;
    player.CurrentOrientation.Set(At(10));
    player.EaseApply = InOneSecond();
    Composer->AddOverride(player);
    EXPECT_FLOAT_EQ(Height(), 10) << "the first one is there at once";

    below.Priority = -1;
    below.CurrentOrientation.Set(At(5));
    Composer->AddOverride(below);
    EXPECT_FLOAT_EQ(Height(), 10);

    intro.Priority = 1;
    intro.CurrentOrientation.Set(At(20));
    intro.EaseApply = intro.EaseRemove = InOneSecond();
    Composer->AddOverride(intro);
    Engine.Step(0.5);
    EXPECT_FLOAT_EQ(Height(), 15);
    // During a glide neither end counts as active unless the second argument lets layers in
    // transition count too. The layer below takes no part and stays out either way.
    EXPECT_FALSE(Composer->IsActiveLayer(player));
    EXPECT_FALSE(Composer->IsActiveLayer(intro));
    EXPECT_TRUE(Composer->IsActiveLayer(player, true));
    EXPECT_TRUE(Composer->IsActiveLayer(intro, true));
    EXPECT_FALSE(Composer->IsActiveLayer(below, true));

    // Away again from the middle of the way, without a jump, to a layer that has moved meanwhile.
    Composer->RemoveOverride(intro);
    EXPECT_FLOAT_EQ(Height(), 15);
    // The glide away runs a full second from 15 to the moved 13, hence 14 halfway.
    player.CurrentOrientation.Set(At(13));
    Engine.Step(0.5);
    EXPECT_FLOAT_EQ(Height(), 14);
    Engine.Step(0.5);
    EXPECT_FLOAT_EQ(Height(), 13);
    EXPECT_TRUE(Composer->IsActiveLayer(player));
}

TEST_F(CameraComposerTest, LeavesALayerThatIsGoneAlready)
{
    CameraOrientationLayer player;
    player.CurrentOrientation.Set(At(10));
    Composer->AddOverride(player);
    {
        CameraOrientationLayer intro;
        intro.Priority = 1;
        intro.CurrentOrientation.Set(At(20));
        intro.EaseRemove = InOneSecond();
        Composer->AddOverride(intro);
        // The layer dies at the end of this block while the glide away from it still runs, so the
        // composer must not go on reading it. Halfway from 20 to 10 is 15.
        Composer->RemoveOverride(intro);
    }
    Engine.Step(0.5);
    EXPECT_FLOAT_EQ(Height(), 15);
    Composer->RemoveOverride(player);
    Engine.Step(1);
    EXPECT_FLOAT_EQ(Height(), 10) << "without any layer it stays";
}

TEST_F(CameraComposerTest, LeavesALayerAsItCameToItInReverse)
{
    CameraOrientationLayer player, focus;
    player.CurrentOrientation.Set(At(10));
    focus.Priority = 1;
    focus.CurrentOrientation.Set(At(20));
    focus.EaseApply = focus.EaseRemove = EaseAction{EaseOutSine, FixedTimeEaseDurationModulator(1)};
    Composer->AddOverride(player);
    Composer->AddOverride(focus);
    Engine.Step(0.25);
    const float coming = Height();
    Engine.Step(0.75);
    EXPECT_FLOAT_EQ(Height(), 20);
    Composer->RemoveOverride(focus);
    Engine.Step(0.75);
    // In reverse, 0.75 seconds of leaving match 0.25 of coming: 10 + 10 * sin(22.5 degrees) is
    // about 13.83. Easing out afresh would already be down at about 10.76.
    EXPECT_FLOAT_EQ(Height(), coming);
    Engine.Step(0.25);
    EXPECT_FLOAT_EQ(Height(), 10);
}

TEST(CameraLayerTransition, TurnsBackWithoutAJump)
{
    const ReactiveProperty<CameraOrientation> here(CameraOrientation::LookAt({0, 10, 0}, {})),
        there(CameraOrientation::LookAt({0, 20, 0}, {}));
    CameraLayerTransition glide(here, there, {EaseOutSine, FixedTimeEaseDurationModulator(1)}, false);
    glide.Advance(0.25f);
    const float height = glide.Shown().Position.Y;
    glide.Advance(0.25f);
    glide.ToggleReverse();
    // Two steps of 0.25 forward and one back arrive at 0.25, where the height was noted. One more
    // step back reaches the start and ends the glide.
    glide.Advance(0.25f);
    EXPECT_FLOAT_EQ(glide.Shown().Position.Y, height);
    glide.Advance(0.25f);
    EXPECT_TRUE(glide.IsFinished());
    EXPECT_EQ(glide.Shown(), here.Value());
}

TEST_F(CameraComposerTest, FollowsTheFingersWithinTheFrame)
{
    CameraOrientationLayer touched;
    touched.TriggerImmediateCompositionUpdate = true;
    Composer->AddOverride(touched);
    // No engine step follows: the trigger makes the camera move as soon as the value is set.
    touched.CurrentOrientation.Set(At(7));
    EXPECT_FLOAT_EQ(Height(), 7);
    const CameraOffset shake{{0, 1, 0}}, another{{0, 2, 0}};
    Composer->AddOffset(shake);
    Composer->AddOffset(another);
    Engine.Step(0.1);
    // 7 from the layer plus 1 and 2 from the offsets.
    EXPECT_FLOAT_EQ(Height(), 10);
    Composer->RemoveOffset(another);
    Engine.Step(0.1);
    EXPECT_FLOAT_EQ(Height(), 8);
    Composer->RemoveOverride(touched);
}

TEST_F(CameraComposerTest, EndsAGlideOverNoDistanceInAFrameOfNoTime)
{
    CameraOrientationLayer here, alsoHere;
    here.CurrentOrientation.Set(At(10));
    alsoHere.CurrentOrientation.Set(At(10));
    alsoHere.Priority = 1;
    // The duration follows from the distance, which is 0 here, and the frame takes no time either.
    // Progress worked out as 0 / 0 would be no number, and the glide might not end.
    alsoHere.EaseApply = EaseAction{EaseInOutSine, MoveSpeedEaseDurationModulator()};
    Composer->AddOverride(here);
    Composer->AddOverride(alsoHere);
    ASSERT_TRUE(Composer->IsTransitioning());
    Engine.Step(0);
    EXPECT_FALSE(Composer->IsTransitioning());
    EXPECT_TRUE(Composer->IsActiveLayer(alsoHere));
}
