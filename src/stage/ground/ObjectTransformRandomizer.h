#pragma once
#include "engine/scene/Component.h"

// Gives placed decorations a little variety. Whoever places them asks for it; each call changes the object again.
class ObjectTransformRandomizer final : public Component
{
public:
    enum class Axis { X, Y, Z };

    Axis RotationAxis = Axis::Y;
    float RotationRange = 0; // degrees, half of it to either side
    bool OnlyScaleXZ = false;
    float LeastScale = 1;
    float MostScale = 1;

    void DoScaleRotate();
};
