#pragma once

// A component that says how large its object would like to be; a negative size says nothing. Axis 0 is the width,
// axis 1 the height. Widths are settled before heights are asked.
class ILayoutElement
{
public:
    virtual ~ILayoutElement() = default;
    virtual void CalculateInput(int /*axis*/) {} // before the sizes are read; children have done it
    virtual float MinSize(int /*axis*/) const { return -1; }
    virtual float PreferredSize(int /*axis*/) const { return -1; }
    virtual float FlexibleSize(int /*axis*/) const { return -1; } // its share of the room that is left
    virtual int LayoutPriority() const { return 0; } // of several components, those of the highest priority count
};

// A component that can keep its object out of the layout of its parent. With several, all must say so.
class ILayoutIgnorer
{
public:
    virtual ~ILayoutIgnorer() = default;
    virtual bool IgnoresLayout() const = 0;
};
