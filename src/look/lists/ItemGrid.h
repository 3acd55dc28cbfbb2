#pragma once
#include "engine/ui/UIRect.h"

#include <functional>

class ScrollArea;

// A list of any length in cells of one size, row by row. A cell is filled when it comes into view, and goes when it is
// far out of it.
class ItemGrid final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    using Fill = std::function<void(SceneObject& cell, int index)>;

    ScrollArea* Area = nullptr; // set by the template, like the next one
    Vector2 CellSize;

    void Show(int count, Fill fill); // in place of those before; it stays scrolled to where it was
    void ScrollToTop();
    void ScrollTo(int index) { _wanted = index; } // no further than it takes to see that item
    void Refill();                                // those in view
    int Count() const { return static_cast<int>(_cells.size()); }
    SceneObject* CellAt(int index) const { return _cells[index]; } // none when it is far from the view

    void LateUpdate() override;

private:
    void ClearCells();
    void ShowRows(int first, int last);

    Fill _fill;
    std::vector<SceneObject*> _cells;
    int _columns = 1;
    int _firstRow = 0; // of those in view
    int _lastRow = -1;
    int _wanted = -1;     // to be scrolled to
    Vector2 _arrangedFor; // its size then
};

ItemGrid& AddItemGrid(SceneObject& parent, std::string name, Vector2 cellSize);
