#pragma once
#include "engine/draw/Mesh.h"

// Flat shapes of plain colour with soft edges, drawn as meshes on the ground: x is right, z away.
namespace GroundShape
{
// A smooth line through the points; a closed one ends where it begins.
std::vector<Vector2> Smooth(std::span<const Vector2> points, bool isClosed);

Mesh Area(std::span<const Vector2> outline, const Color& color); // all of it has to be seen from its middle
Mesh Path(std::span<const Vector2> line, bool isRing, float width, const Color& color);
} // namespace GroundShape
