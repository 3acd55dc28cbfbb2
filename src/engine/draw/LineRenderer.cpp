#include "engine/draw/LineRenderer.h"

bool LineRenderer::Draw(DrawList& list, const CameraView& view)
{
    if (Points.size() < 2 || !Place(view))
        return false;
    Widen();
    list.Band(_band);
    return true;
}

// Until the neighbours are known, One is the point itself and Other holds half of the width there.
bool LineRenderer::Place(const CameraView& view)
{
    int count = int(Points.size());
    _band.clear();
    Rectangle picture{0, 0, view.WindowSize.X, view.WindowSize.Y};
    bool isVisible = false;
    Vector2 previous;
    for (int i = 0; i < count + IsClosed; i++) {
        Vector3 point = IsLocal ? Object().ToWorld().Point(Points[i % count]) : Points[i % count];
        std::optional<Vector2> pixels = view.WorldToScreen(point);
        if (!pixels)
            return false;
        float half = Width / 2 * view.PixelsPerUnit(view.Depth(point));
        Color color = Lerp(StartColor, EndColor, float(i) / float(count - 1 + IsClosed));
        _band.push_back({*pixels, {half, 0}, color});
        isVisible |=
            picture.Contains(*pixels) ||
            (i > 0 && picture.Overlaps(Union(Rectangle::Around(*pixels, {1, 1}), Rectangle::Around(previous, {1, 1}))));
        previous = *pixels;
    }
    return isVisible;
}

// At a corner both sides meet on the line that halves it; sharp ones are cut so that they don't stick out.
void LineRenderer::Widen()
{
    int last = int(_band.size()) - 1;
    Vector2 second = _band[1].One;
    Vector2 before = IsClosed ? _band[last - 1].One : _band[0].One;
    for (int i = 0; i <= last; i++) {
        Vector2 here = _band[i].One;
        Vector2 next = i < last ? _band[i + 1].One : IsClosed ? second : here;
        Vector2 in = Normalized(here - before), out = Normalized(next - here);
        if (in == Vector2{})
            in = out;
        if (out == Vector2{})
            out = in;
        Vector2 along = Normalized(in + out);
        Vector2 side = Vector2{-along.Y, along.X} * (_band[i].Other.X / std::max(Dot(along, in), 0.5f));
        _band[i].One = here - side;
        _band[i].Other = here + side;
        before = here;
    }
}
