#include "engine/ui/ScreenCanvas.h"
#include "engine/container/Container.h"
#include "engine/input/Screen.h"

void ScreenCanvas::Inject(Container& services)
{
    _screen = &services.Get<Screen>();
    Fit();
}

float ScreenCanvas::PixelsPerUnit(const Screen& screen, Vector2 leastSize)
{
    const Vector2 share = screen.SafeArea().Size() / leastSize;
    return std::max(0.01f, std::min(share.X, share.Y));
}

float ScreenCanvas::ScaleFactor() const
{
    return PixelsPerUnit(*_screen, LeastSize);
}

void ScreenCanvas::Fit()
{
    const float scale = ScaleFactor();
    SceneObject& object = Object();
    object.Rect()->SetAnchor(Anchor::LowerLeft).SetSizeDelta(_screen->Size() / scale);
    object.SetLocalPosition(_screen->Size() * object.Rect()->Pivot() + Vector2{0, Lift});
    if (object.LocalScale().X != scale)
        object.SetLocalScale({scale, scale, scale});
}
