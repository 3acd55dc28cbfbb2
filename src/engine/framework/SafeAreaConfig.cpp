/*
 * Draws a black bar over the middle part of one screen edge, on a canvas with a very high sorting
 * order.
 */
#include "engine/framework/SafeAreaConfig.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/UIRect.h"

SafeAreaConfig::SafeAreaConfig(Scene& scene, bool safeAreaOn, eSafeAreaType safeAreaType)
    : SafeAreaOn(safeAreaOn), SafeAreaType(safeAreaType)
{
    constexpr int aboveAll = 10000;
    constexpr float begin = 0.22f, end = 0.78f, depth = 0.037f; // of the screen's sides
    SceneObject& canvas = scene.AddObject("NotchOverlayCanvas");
    canvas.Add<ScreenCanvas>().SortingOrder = aboveAll;
    Image& notch = canvas.AddChild("Notch").Add<Image>();
    notch.Tint = Colors::Black;
    notch.TakesHits = false;
    // Anchors are shares of the sides, from the lower left: wide covers x 0 to 0.037 at the left,
    // otherwise y 0.963 to 1 at the top.
    if (safeAreaType == eSafeAreaType::IPHONE_X_WIDE)
        notch.Rect().SetAnchors({0, begin}, {depth, end});
    else
        notch.Rect().SetAnchors({begin, 1 - depth}, {end, 1});
    notch.Rect().SetSizeDelta({});
}
