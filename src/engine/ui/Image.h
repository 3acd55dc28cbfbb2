#pragma once
#include "engine/ui/Graphic.h"

// Shows a picture, or a plain area when it has none.
class Image : public Graphic
{
public:
    enum class Filling { Whole, Along, Around }; // from the left to the right, or as a clock's hand goes

    PicturePtr Picture;
    Color Tint = Colors::White;
    float Radius = 0; // of the corners, without a picture
    bool KeepsAspect = false;
    bool Covers = false; // keeps its proportions and leaves no gap: what stands over is cut off, the same on both sides
    Filling Fill = Filling::Whole;
    float FillAmount = 1;
    float HitOpacity = 0; // pointers fall through where the picture is less opaque

    void Draw(DrawList& list, const Rectangle& area) override;
    bool IsHit(Vector2 fraction) const override;

private:
    Rectangle PictureArea(const Rectangle& area) const;
};
