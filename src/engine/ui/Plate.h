#pragma once
#include "engine/ui/Graphic.h"

// A raised surface with round corners and a darker edge below, as buttons and panels have it.
class Plate final : public Graphic
{
public:
    Color Face = Colors::Grey;
    float Radius = 12;
    float Depth = 0;     // of the edge, in units
    bool IsSunk = false; // pushed down onto the edge

    void Draw(DrawList& list, const Rectangle& area) override;
};
