#pragma once
#include "engine/math/Rectangle.h"
#include <optional>

class Camera;
class UIRect;
struct Matrix4;

// The place in the rectangle's own units that is seen at the pixels. The camera is asked for canvases in the world
// only. None when the rectangle is seen from its edge or lies behind the camera.
std::optional<Vector2> ScreenToLocal(const UIRect& rect, Vector2 pixels, const Camera* camera = nullptr);
bool IsSeenAt(const UIRect& rect, Vector2 pixels, const Camera* camera = nullptr);
// Its area in pixels, for what lies upright on the screen.
Rectangle PixelArea(const UIRect& rect);

// The point of a flat space that its matrix carries to the pixels.
std::optional<Vector2> FlatPointAt(Vector2 pixels, const Matrix4& toPixels);
