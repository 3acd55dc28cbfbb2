#pragma once
#include "engine/draw/WorldRenderer.h"

// A bar that floats above its object, filled in its tint: health, progress. Its edges are dark, so that it reads on any
// ground.
class BarRenderer final : public WorldRenderer
{
public:
    explicit BarRenderer(float width = 1, const Color& color = Color::Hex(0x5fd35f)) : Width(width)
    {
        Tint = color;
        Layer = WorldLayer::Above;
    }

    float Share = 1; // filled from the left, 0 to 1
    int Notches = 1; // equal parts, parted by thin lines
    float Width;     // in the world
    float Height = 0.14f;
    Color Back = Color::Hex(0x1c2430, 0.8f);

    bool Draw(DrawList& list, const CameraView& view) override;
};
