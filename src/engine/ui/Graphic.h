#pragma once
#include "engine/draw/DrawList.h"
#include "engine/ui/UIRect.h"

// Something that a canvas draws in its object's rectangle. Later siblings cover earlier ones.
class Graphic : public Component
{
public:
    static constexpr bool NeedsRect = true;

    bool TakesHits = true;       // else pointers fall through
    Color Shade = Colors::White; // multiplies its colours: widgets show with it that they are pressed or locked

    virtual void Draw(DrawList& list, const Rectangle& area) = 0; // in local units, around the pivot
    // Whether it is there for a pointer at a point inside the area, given as fractions from the lower left corner.
    virtual bool IsHit(Vector2 /*fraction*/) const { return true; }
};
