#pragma once
#include "engine/draw/TintBlock.h"
#include "engine/draw/WorldRenderer.h"

// A picture that stands in the world and faces the camera. Its object's scale stretches it; a scale with one negative
// axis mirrors it.
//     body.Add<SpriteRenderer>(assets.Get<Picture>("slugs/cat"), 1.2f);
class SpriteRenderer final : public WorldRenderer
{
public:
    explicit SpriteRenderer(PicturePtr picture = nullptr, float height = 1)
        : Picture(std::move(picture)), Height(height)
    {
    }

    PicturePtr Picture;
    float Height;                           // in the world; the width follows from the picture
    Vector2 Pivot{0.5f, 0.12f};             // the part of the picture that stands on the object's place
    Vector2 Stretch{1, 1};                  // of its width and height, for animations
    float Rise = 0;                         // above the object's place, in its own heights
    float Roll = 0;                         // degrees against the clock, around the pivot
    std::shared_ptr<TintBlock> OwnerColors; // for pictures with masks
    bool HasRim = false;                    // around it, in its owner's colour
    Color Glow = Colors::Clear;             // light of its own: what is hit flashes
    bool IsFlat = false;                    // lies on the ground, turned like its object, instead of standing

    bool Draw(DrawList& list, const CameraView& view) override;
};
