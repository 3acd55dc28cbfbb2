#pragma once
#include "engine/draw/WorldRenderer.h"

// A ring or disc on the ground around its object: a selection, a range, a soft shadow.
class RingRenderer final : public WorldRenderer
{
public:
    explicit RingRenderer(float radius = 0.5f, const Color& tint = Colors::White, float width = 0.06f)
        : Radius(radius), Width(width)
    {
        Tint = tint;
        Layer = WorldLayer::Marks;
    }

    float Radius;        // scaled with the object
    float Width;         // 0 fills the disc
    bool IsSoft = false; // fades out towards its edge; always filled

    bool Draw(DrawList& list, const CameraView& view) override;

    // Dark and soft, for whatever stands on the ground.
    static RingRenderer& AddShadow(SceneObject& object, float radius);
};
