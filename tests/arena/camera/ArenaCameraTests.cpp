#include "arena/TestField.h"
#include "stage/camera/ArenaCameraShakeController.h"
#include "stage/camera/CameraComposer.h"

#include <gtest/gtest.h>

struct ArenaCamera : testing::Test, TestField {
    static void ExpectNear(const Vector3& a, const Vector3& b, float tolerance)
    {
        EXPECT_LT(Distance(a, b), tolerance) << a.X << "," << a.Z << " and " << b.X << "," << b.Z;
    }
};

TEST_F(ArenaCamera, KeepsTheGrabbedGroundUnderTheFinger)
{
    const Vector3 grabbed = GroundAt({300, 200});
    Player.PutDown(0, {300, 200});
    Player.Move(0, {315, 200}); // it moves from here on
    for (const Vector2 place : {Vector2{350, 180}, Vector2{250, 240}, Vector2{320, 150}}) {
        Player.Move(0, place);
        ExpectNear(GroundAt(place), grabbed, 0.01f);
    }
}

TEST_F(ArenaCamera, ZoomsAroundFingersAndPointer)
{
    const Vector2 pointer{450, 100};
    const Vector3 pointedAt = GroundAt(pointer);
    Engine.Input.Send(DeviceEvents::MouseMoved{pointer});
    Engine.Input.Send(DeviceEvents::Wheel{{0, 1}});
    Player.Wait(1);
    EXPECT_NEAR(View().CameraController().CurrentZoomDist(), 60, 0.5f);
    ExpectNear(GroundAt(pointer), pointedAt, 0.05f);

    Player.PutDown(0, {200, 180});
    Player.PutDown(1, {300, 180});
    Player.Move(0, {185, 180});
    Player.Move(1, {315, 180});
    Player.Wait(0.5);
    const float before = View().CameraController().CurrentZoomDist();
    const Vector3 between = GroundAt({250, 180});
    for (int i = 1; i <= 10; ++i) {
        Player.Move(0, {185 - 3.0f * float(i), 180});
        Player.Move(1, {315 + 3.0f * float(i), 180});
    }
    EXPECT_NEAR(View().CameraController().CurrentZoomDist(), before * 130 / 190, 0.5f);
    ExpectNear(GroundAt({250, 180}), between, 0.05f);
}

TEST_F(ArenaCamera, NeverLosesTheMap)
{
    for (int i = 0; i < 30; ++i)
        Player.Drag(Vector2{100, 100}, Vector2{600, 300}, 3);
    const Vector3 corner = View().CameraController().FocalPoint();
    EXPECT_GE(corner.X, 0);
    EXPECT_GE(corner.Z, 0);
    EXPECT_LE(corner.X, World().Map.Width());
    EXPECT_LE(corner.Z, World().Map.Depth());
}

TEST_F(ArenaCamera, SpringsBackFromEmptinessWhenTheyLetGo)
{
    const auto lookedAt = [this] { return View().CameraController().FocalPoint(); };
    View().SetHome({{14, 0, 12}, 80, {{4, 0, 2}, {24, 0, 2}, {4, 0, 22}, {24, 0, 22}}});
    View().CameraController().LookAt({14, 0, 12}, 80);
    Player.PutDown(0, {100, 200});
    Player.Move(0, {115, 200});
    Player.Move(0, {600, 200});
    Player.Wait(0.5);
    const Vector3 pulledTo = lookedAt();
    EXPECT_GT(Distance(pulledTo, {14, 0, 12}), 10);
    Player.Lift(0);
    Player.Wait(0.5);
    EXPECT_LT(Distance(lookedAt(), {14, 0, 12}), 5);
    EXPECT_GT(Distance(lookedAt(), {14, 0, 12}), 1) << "it can be drawn a little to each side";

    View().CameraController().LookAt({23, 0, 21}, 40);
    Player.Drag(Vector2{300, 200}, Vector2{300, 230}, 5);
    Player.Wait(0.5);
    EXPECT_GT(Distance(lookedAt(), {14, 0, 12}), 8) << "from near, all of it can be looked at";

    Engine.Input.Send(DeviceEvents::MouseMoved{{300, 200}});
    for (int i = 0; i < 9; ++i)
        Engine.Input.Send(DeviceEvents::Wheel{{0, -1}});
    Player.Wait(1.5);
    EXPECT_NEAR(View().CameraController().CurrentZoomDist(), 80, 0.2f);
}

TEST_F(ArenaCamera, GlidesToAPlaceUntilTheyTakeOver)
{
    View().PanToWithSpeed({20, 0, 10}, 20);
    Player.Wait(0.1);
    EXPECT_GT(View().CameraController().FocalPoint().X, 15);
    Player.Wait(0.3);
    EXPECT_EQ(View().CameraController().FocalPoint(), Vector3(20, 0, 10));
    EXPECT_FALSE(View().IsExecutingMove());

    View().PanToWithSpeed({20, 0, 10}, 20);
    Player.Wait();
    EXPECT_FALSE(View().IsExecutingMove()) << "it is there already";
    View().TranslateBy({1, 0, 0});
    EXPECT_EQ(View().CameraController().FocalPoint(), Vector3(21, 0, 10));

    View().PanToWithSpeed({5, 0, 5}, 5);
    View().TranslateBy({1, 0, 0});
    View().ScaleBy(0.5f);
    EXPECT_EQ(View().CameraController().FocalPoint(), Vector3(21, 0, 10)) << "a nudge doesn't disturb it";
    EXPECT_NEAR(View().CameraController().CurrentZoomDist(), 80, 0.01f);
    Player.Drag(Vector2{300, 200}, Vector2{340, 200});
    EXPECT_FALSE(View().IsExecutingMove());
}

TEST_F(ArenaCamera, GlidesHomeAfterTwoQuickTaps)
{
    View().SetHome({{14, 0, 12}, 90});
    View().CameraController().LookAt({5, 0, 5}, 40);
    Player.Press(Vector2{300, 200});
    Player.Wait(0.5);
    Player.Press(Vector2{300, 200});
    Player.Wait(0.1);
    EXPECT_FALSE(View().IsExecutingMove()) << "too slow";
    Player.PressAtOnce(Vector2{300, 200});
    Player.Wait(0.6);
    EXPECT_EQ(View().CameraController().FocalPoint(), Vector3(14, 0, 12));
    EXPECT_NEAR(View().CameraController().CurrentZoomDist(), 90, 0.01f);

    View().SetHome({{10, 0, 12}, 80}); // the screen was turned
    EXPECT_EQ(View().CameraController().FocalPoint(), Vector3(10, 0, 12));
    View().TranslateBy({1, 0, 0});
    View().SetHome({{14, 0, 12}, 90});
    EXPECT_EQ(View().CameraController().FocalPoint(), Vector3(11, 0, 12)) << "whoever looks elsewhere stays there";
}

TEST_F(ArenaCamera, LeavesItToTheGameWhileThatShowsSomething)
{
    CameraOrientationLayer story;
    story.Priority = 1;
    Get<CameraComposer>().AddOverride(story);
    const Vector3 before = View().CameraController().FocalPoint();
    Player.Drag(Vector2{300, 200}, Vector2{340, 200});
    Engine.Input.Send(DeviceEvents::Wheel{{0, 1}});
    Player.Wait(0.5);
    EXPECT_EQ(View().CameraController().FocalPoint(), before);
    EXPECT_NEAR(View().CameraController().CurrentZoomDist(), 80, 0.01f);
    Get<CameraComposer>().RemoveOverride(story);
}

TEST_F(ArenaCamera, TremblesTheMoreTheNearerTheShake)
{
    const auto strongest = [this](const Vector3& epicenter) {
        float most = 0;
        for (int i = 0; i < 40; ++i) { // each through another stretch of noise
            Get<Subject<CameraShakeInstance>>().Publish({epicenter, 2, 0.5f});
            Player.Wait();
            EXPECT_LT(Magnitude(Get<ArenaCameraShakeController>().CombinedShakeOffset()), 0.2f) << "it swells";
            for (int frame = 0; frame < 28; ++frame) {
                Player.Wait();
                most = std::max(most, Magnitude(Get<ArenaCameraShakeController>().CombinedShakeOffset()));
            }
            Player.Wait(0.1);
            EXPECT_EQ(Get<ArenaCameraShakeController>().CombinedShakeOffset(), Vector3());
        }
        return most;
    };
    const float near = strongest({14, 0, 12});
    const float far = strongest({14, 0, 40});
    EXPECT_GT(near, 0.3f);
    EXPECT_LT(near, 2);
    EXPECT_LT(far, near / 2);
    EXPECT_GT(far, 0);
}
