#pragma once
#include "engine/layout/LayoutGroup.h"

// Children on an arc around the middle. Few of them stay side by side in its middle, as if the others were there.
class ButtonRadialLayout final : public LayoutGroup
{
public:
    float Distance = 0;
    float StartAngle = 0; // in degrees, against the clock from the right
    float EndAngle = 0;
    bool OnlyLayoutVisible = false; // else who is switched off keeps a place
    int MinimalNumber = 4;          // of places on the arc

    void CalculateInput(int axis) override;
    void SetLayout(int /*axis*/) override {}
};
