/*
 * Turns the screen's safe area into anchors for the listed panels, on waking and whenever a frame
 * finds the area changed.
 */
#include "engine/framework/SafeAreaController.h"

#include "engine/container/Container.h"
#include "engine/input/Screen.h"

void SafeAreaController::Inject(Container& services)
{
    _screen = &services.Get<Screen>();
}

// Before anything inside is laid out.
void SafeAreaController::Awake()
{
    ShowSafeArea();
}

void SafeAreaController::Update()
{
    if (!(_screen->SafeArea() == _safeArea))
        ShowSafeArea();
}

void SafeAreaController::UpdateSafeArea()
{
    _safeArea = _screen->SafeArea();
}

void SafeAreaController::ShowSafeArea()
{
    UpdateSafeArea();
    // With the config on, the area is still remembered, which keeps Update from coming back each
    // frame, but the anchors stay as they are.
    if (!Config || !Config->SafeAreaOn)
        UpdateSafeArea(_safeArea, _screen->Size());
}

void SafeAreaController::UpdateSafeArea(const Rectangle& safeArea, Vector2 screenSize)
{
    // On a screen 1000 wide, X 50 and Width 900 give 0.05 and 0.95.
    const Vector2 lower{safeArea.X / screenSize.X, safeArea.Y / screenSize.Y};
    const Vector2 upper{(safeArea.X + safeArea.Width) / screenSize.X, (safeArea.Y + safeArea.Height) / screenSize.Y};
    for (UIRect* panel : SafeAreaList)
        panel->SetAnchors(lower, upper);
}
