#include "engine/ui/WorldCanvas.h"

bool WorldCanvas::Draw(DrawList& list, const CameraView& view)
{
    const Rectangle area = Object().Rect()->Area();
    const Vector2 window = list.WindowSize();
    Rectangle seen;
    for (const Vector2 corner : {Vector2{0, 0}, Vector2{1, 0}, Vector2{0, 1}, Vector2{1, 1}}) {
        const auto pixels = view.WorldToScreen(Object().ToWorld().Point(area.At(corner)));
        if (!pixels)
            return false;
        const Rectangle point{pixels->X, pixels->Y, 0, 0};
        seen = corner == Vector2{} ? point : Union(seen, point);
    }
    if (!Rectangle{0, 0, window.X, window.Y}.Overlaps(seen))
        return false;
    for (const CanvasLayers::Layer& layer : _layers.Of(Object()))
        layer.Draw(list, view.ToPixels);
    return true;
}
