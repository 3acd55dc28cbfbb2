#pragma once
#include "engine/layout/Layout.h"

// Makes its own rectangle as large as its other components ask for.
class FitContent : public LayoutController
{
public:
    bool Width = true;
    bool Height = true;

    bool SizesItself() const override { return true; }
    void SetLayout(int axis) override
    {
        if (axis == 0 ? Width : Height)
            Rect().SetSize(axis, Layout::PreferredSize(Object(), axis));
    }
};
