#pragma once
#include "engine/ui/UIRect.h"

// A component that sizes or places rectangles whenever a layout is rebuilt.
class LayoutController : public Component
{
public:
    using Listed = LayoutController;
    static constexpr bool NeedsRect = true;

    virtual void SetLayout(int axis) = 0;              // parents first; all widths before all heights
    virtual bool SizesItself() const { return false; } // then it runs before those that place children

    virtual bool SettingsChanged() { return false; } // since it was last asked, once a frame
    void MarkLayout() { Rect().ContentChanged(); }   // for the next frame, if there is a rebuild now

private:
    friend class Layout;
    unsigned _seenVersion = ~0u; // of what the last rebuild worked on
    Vector2 _seenSize;
};
