#pragma once

class Scene;

enum class eSafeAreaType { IPHONE_X_TALL = 0, IPHONE_X_WIDE = 1 };

// Lets a developer see on any screen how panels keep clear of a notch: draws one on top of the scene. While it is on,
// a SafeAreaController goes by what it is told instead of the screen.
struct SafeAreaConfig {
    SafeAreaConfig(Scene& scene, bool safeAreaOn, eSafeAreaType safeAreaType);

    bool SafeAreaOn;
    eSafeAreaType SafeAreaType;
};
