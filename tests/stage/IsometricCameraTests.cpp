#include "engine/input/Screen.h"
#include "stage/camera/CameraDirectionService.h"
#include "stage/camera/ICameraBoundsProvider.h"
#include "stage/camera/StandardIsometricCameraController.h"

#include <gtest/gtest.h>

namespace
{
struct SmallMap final : ICameraBoundsProvider {
    Box Bounds() const override { return Box::Around({10, 0, 10}, {20, 1, 20}); }
};
} // namespace

TEST(IsometricCamera, ZoomsWithinWhatTheScreenAllows)
{
    struct Case {
        Vector2 Screen;
        float Factor;
        float Distance;
    };
    for (const Case& c : {Case{{1280, 720}, 2, 120}, Case{{1280, 720}, 0.1f, 30}, Case{{1280, 720}, 0.75f, 75},
                          Case{{1024, 768}, 2, 160}, Case{{1024, 768}, 0.1f, 40}}) {
        Screen screen;
        screen.SetSize(c.Screen);
        CameraOrientationLayer layer;
        StandardIsometricCameraController camera(layer, screen);
        camera.LookAt({3, 0, 4}, 100);
        camera.ScaleBy(c.Factor);
        EXPECT_NEAR(camera.CurrentZoomDist(), c.Distance, 0.01f) << c.Screen.X << " × " << c.Factor;
        EXPECT_EQ(camera.FocalPoint(), Vector3(3, 0, 4));
    }
}

TEST(IsometricCamera, ComesBackToAViewFromFarAway)
{
    Screen screen;
    screen.SetSize({1280, 720});
    CameraOrientationLayer layer;
    StandardIsometricCameraController camera(layer, screen);
    camera.LookAt({}, 140);
    camera.ScaleBy(0.5f);
    camera.ScaleBy(3);
    EXPECT_NEAR(camera.CurrentZoomDist(), 140, 0.01f);
}

TEST(IsometricCamera, TurnsOffsetsIntoItsFrame)
{
    const Vector3 towardViewer = CameraDirectionService::TransformOffsetToCameraDirectionxZ({0, 0, -1});
    EXPECT_LT(Distance(towardViewer, CameraDirectionService::DirectionTowardCameraXZ), 0.0001f);
    const Vector3 raised = CameraDirectionService::TransformOffsetToCameraDirectionxZ({2, 4, 0});
    EXPECT_LT(Distance(raised, {1.4142f, 4, -1.4142f}), 0.001f);
}

TEST(IsometricCamera, SlidesAlongTheEdgeOfTheMap)
{
    const Screen screen;
    const SmallMap map;
    CameraOrientationLayer layer;
    StandardIsometricCameraController camera(layer, screen, &map);
    camera.LookAt({15, 0, 10}, 50);
    camera.TranslateBy({9, 0, 3});
    EXPECT_EQ(camera.FocalPoint(), Vector3(20, 0, 13));
    EXPECT_NEAR(camera.CurrentZoomDist(), 50, 0.01f);
    EXPECT_EQ(camera.CurrentOrientation().ViewDirection, StandardIsometricCameraController::DefaultIsoViewDirection);
}

TEST(IsometricCamera, KnowsWhetherItLooksAtTheMap)
{
    const SmallMap map;
    const Vector3 above{10, 50, 10};
    EXPECT_TRUE(map.InBounds(CameraOrientation::LookAt(above, {5, 0, 5})));
    EXPECT_FALSE(map.InBounds(CameraOrientation::LookAt(above, {80, 0, 5})));
    EXPECT_FALSE(map.InBounds(CameraOrientation::LookAt(above, above)));
}
