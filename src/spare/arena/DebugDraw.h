#pragma once
#include "engine/draw/LineRenderer.h"

namespace DebugDraw
{
// A circle that lies on the ground: add the line to an object at the world's origin. Of nothing, it draws nothing.
inline void DrawCircle(LineRenderer& line, const Vector3& position, float radius, int segments, const Color& color)
{
    line.Points.clear();
    line.IsClosed = true;
    line.StartColor = line.EndColor = color;
    for (int i = 0; radius > 0 && i < segments; ++i) {
        const float angle = 2 * Pi * float(i) / float(segments);
        line.Points.push_back(position + Vector3{std::cos(angle), 0, std::sin(angle)} * radius);
    }
}
} // namespace DebugDraw
