#pragma once
#include "engine/math/Ray.h"
#include "engine/scene/Component.h"

// Keeps the last look of a camera that was tested, for an editor that can draw it. A built game draws nothing.
class RaycastGizmoDrawingService final : public Component
{
public:
    ::Ray Ray;
};
