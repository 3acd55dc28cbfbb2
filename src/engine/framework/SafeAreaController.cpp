#include "engine/framework/SafeAreaController.h"

#include "engine/container/Container.h"
#include "engine/input/Screen.h"

void SafeAreaController::Inject(Container& services)
{
    _screen = &services.Get<Screen>();
}

void SafeAreaController::Start()
{
    ShowSafeArea();
}

void SafeAreaController::Update()
{
    if (!(_screen->SafeArea() == _safeArea))
        ShowSafeArea();
}

void SafeAreaController::ShowSafeArea()
{
    _safeArea = _screen->SafeArea();
    const Vector2 screen = _screen->Size();
    const Vector2 lower{_safeArea.X / screen.X, _safeArea.Y / screen.Y};
    const Vector2 upper{(_safeArea.X + _safeArea.Width) / screen.X, (_safeArea.Y + _safeArea.Height) / screen.Y};
    for (UIRect* panel : SafeAreaList)
        panel->SetAnchors(lower, upper);
}
