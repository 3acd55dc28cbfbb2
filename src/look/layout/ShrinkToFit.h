#pragma once
#include "engine/ui/UIRect.h"

#include <algorithm>

// Draws its object smaller while the parent is narrower, as on a phone whose notch takes a part of the screen.
class ShrinkToFit final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    void LateUpdate() override
    {
        const float scale = std::min(1.0f, Object().Parent()->Rect()->Size().X / Rect().Size().X);
        if (scale != Object().LocalScale().X)
            Object().SetLocalScale({scale, scale, 1});
    }
};
