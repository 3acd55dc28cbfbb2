#pragma once
#include "engine/scene/Component.h"

// Its opacity counts for everything below it on a canvas.
class CanvasGroup final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    float Alpha = 1;
};
