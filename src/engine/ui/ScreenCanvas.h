#pragma once
#include "engine/ui/CanvasLayers.h"

class Screen;

// Shows what is below its object on the whole window, above the world. World places are pixels here; a unit of the
// canvas is as many pixels as the scale factor says.
class ScreenCanvas final : public Component
{
public:
    using Listed = ScreenCanvas;
    static constexpr bool NeedsRect = true;

    static constexpr Vector2 UsualSize{1280, 720};
    static float PixelsPerUnit(const Screen& screen, Vector2 leastSize = UsualSize);

    int SortingOrder = 0;
    Vector2 LeastSize = UsualSize; // in units: the factor is the largest at which this much fits in the safe area
    float Lift = 0; // pixels by which all of it stands higher: a text field moves out of the keyboard's way

    void Inject(Container& services) override;
    float ScaleFactor() const;
    void Fit(); // to the window as it is now

private:
    friend class Canvases;
    const Screen* _screen = nullptr;
    CanvasLayers _layers;
};
