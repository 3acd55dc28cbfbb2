/*
 * Draws a circle that lies flat on the ground, in one of two ways. Draw first leaves out what has
 * no size, no opacity or no place in the window. A soft one is then a shared picture, stretched
 * between projected points, while a hard one is drawn as a shape under a transform that lays it
 * down.
 */
#include "engine/draw/RingRenderer.h"

#include "engine/draw/Atlas.h"

bool RingRenderer::Draw(DrawList& list, const CameraView& view)
{
    const Matrix4& place = Object().ToWorld();
    std::optional<Vector2> center = view.WorldToScreen(place.Position());
    if (!center || Radius <= 0 || Tint.A <= 0)
        return false;
    // Only the object's first axis scales the radius, so an uneven scale still gives a circle.
    float radius = Radius * Magnitude(place.Direction({1, 0, 0}));
    float reach = radius * view.PixelsPerUnit(view.Depth(place.Position()));
    if (!Rectangle{0, 0, view.WindowSize.X, view.WindowSize.Y}.Overlaps(
            Rectangle::Around(*center, {2 * reach, 2 * reach})))
        return false;

    if (IsSoft) {
        // Made at the first soft drawing and shared by all renderers.
        static const PicturePtr soft = Picture::FromSvg(
            "<svg xmlns='http://www.w3.org/2000/svg' width='64' height='64'><defs><radialGradient id='g'>"
            "<stop offset='0' stop-color='#fff'/><stop offset='0.5' stop-color='#fff' stop-opacity='0.75'/>"
            "<stop offset='1' stop-color='#fff' stop-opacity='0'/></radialGradient></defs>"
            "<circle cx='32' cy='32' r='32' fill='url(#g)'/></svg>",
            {64, 64});
        std::optional<Vector2> side = view.WorldToScreen(place.Position() + Vector3{radius, 0, 0});
        std::optional<Vector2> away = view.WorldToScreen(place.Position() + Vector3{0, 0, radius});
        if (!side || !away)
            return false;
        // Half the picture's sides on the screen. With the centre (100, 100), x (20, 0) and z (0,
        // -10), the first corner is (80, 110) and the third (120, 90).
        Vector2 x = *side - *center, z = *away - *center;
        list.Quad(list.PixelsOf(*soft, 64), {*center - x - z, *center + x - z, *center + x + z, *center - x + z}, Tint);
        return true;
    }
    // Takes only the object's position. Its scale is already in the radius, and the width of a
    // ring stays unscaled.
    list.SetTransform(view.ToPixels * Matrix4::Placement(place.Position(), Quaternion::Euler(90, 0, 0)));
    if (Width > 0)
        list.DrawRing({}, radius, Width, Tint);
    else
        list.FillDisc({}, radius, Tint);
    return true;
}

RingRenderer& RingRenderer::AddShadow(SceneObject& object, float radius)
{
    RingRenderer& shadow = object.Add<RingRenderer>(radius, Color{0.05f, 0.08f, 0.12f, 0.45f});
    shadow.IsSoft = true;
    // Comes before marks of order 0 in the same layer.
    shadow.Order = -1;
    return shadow;
}
