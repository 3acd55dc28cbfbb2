#pragma once
#include "engine/ui/UIRect.h"

#include <algorithm>

// Grows over its parent from the left. Its round ends keep their shape.
class SimpleScalingImageProgressBar final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr float LeastShare = 0.0001f;

    void SetProgress(float share)
    {
        const float right = std::clamp(share, LeastShare, 1.0f);
        Rect().SetAnchors(Anchor::LowerLeft, {right, 1});
    }
};
