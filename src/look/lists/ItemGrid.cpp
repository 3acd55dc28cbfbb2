/*
 * Keeps scene objects only for rows in or near the view of a scroll area, while _cells has an
 * entry for each item, null where no object stands. Show and Refill just drop cells and note what
 * is wanted. LateUpdate does the work in a fixed order: measure, scroll, then pass the rows in
 * view to ShowRows, which hides, destroys, wakes or builds cells.
 */
#include "look/lists/ItemGrid.h"

#include "engine/ui/ClipArea.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"

namespace
{
constexpr float Margin = 10; // above the first row, so that a ring around it shows
constexpr int KeptRows = 10; // beyond those in view, so that going back and forth builds nothing
} // namespace

void ItemGrid::Show(int count, Fill fill)
{
    // Comes before the assign, which would otherwise forget the pointers to cells that still stand
    // in the scene.
    ClearCells();
    _fill = std::move(fill);
    _cells.assign(static_cast<std::size_t>(count), nullptr);
    // No longer equal to the real size, so the next LateUpdate counts rows and content height anew
    // for the new number of items.
    _arrangedFor = {};
}

void ItemGrid::ScrollToTop()
{
    Area->Content->Rect()->SetAnchoredPosition({});
}

void ItemGrid::Refill()
{
    ClearCells();
}

void ItemGrid::ClearCells()
{
    for (SceneObject*& cell : _cells)
        if (SceneObject* old = std::exchange(cell, nullptr))
            old->Destroy();
    // An empty range, so that ShowRows finds a difference and builds again; with the old range it
    // would return early and leave the view blank.
    _firstRow = 0;
    _lastRow = -1;
}

void ItemGrid::LateUpdate()
{
    if (const Vector2 size = Rect().Size(); size != _arrangedFor) {
        _arrangedFor = size;
        ClearCells();
        _columns = std::max(1, static_cast<int>(size.X / CellSize.X));
        // Rounded up, so that a part-filled last row counts: 10 items in 4 columns give 13 / 4 = 3
        // rows.
        const int rows = (Count() + _columns - 1) / _columns;
        Area->Content->Rect()->SetSize({size.X, 2 * Margin + CellSize.Y * static_cast<float>(rows)});
    }
    if (const int wanted = std::exchange(_wanted, -1); wanted >= 0) {
        const float top = CellSize.Y * static_cast<float>(wanted / _columns);
        // The row is in full view between two scroll positions, and the clamp moves only as far as
        // the nearer one. With cells 100 high and a view of 300, row 5 has top 500 and least 320:
        // from 0 it scrolls to 320, from 400 it stays.
        const float least = top + CellSize.Y + 2 * Margin - _arrangedFor.Y;
        const float now = Area->Content->Rect()->AnchoredPosition().Y;
        Area->Content->Rect()->SetAnchoredPosition({0, std::clamp(now, std::max(0.0f, least), std::max(least, top))});
    }
    const float above = Area->Content->Rect()->AnchoredPosition().Y - Margin;
    const int lastRow = (Count() - 1) / _columns;
    ShowRows(std::clamp(static_cast<int>(above / CellSize.Y), 0, lastRow),
             Count() > 0 ? std::min(lastRow, static_cast<int>((above + _arrangedFor.Y) / CellSize.Y)) : -1);
}

void ItemGrid::ShowRows(int first, int last)
{
    if (first == _firstRow && last == _lastRow)
        return;
    const auto forCells = [this](int firstRow, int lastRow, auto action) {
        for (int i = firstRow * _columns; i < std::min((lastRow + 1) * _columns, Count()); ++i)
            action(i);
    };
    forCells(_firstRow, _lastRow, [&](int i) {
        if (const int row = i / _columns; _cells[i] && (row < first || row > last))
            _cells[i]->SetActive(false);
    });
    // Goes through all items, since cells kept from earlier scrolling may lie outside the last
    // range. With rows 20 to 23 in view, rows 10 to 33 keep their objects.
    for (int i = 0; i < Count(); ++i)
        if (const int row = i / _columns; _cells[i] && (row < first - KeptRows || row > last + KeptRows))
            std::exchange(_cells[i], nullptr)->Destroy();
    _firstRow = first;
    _lastRow = last;
    const float columnWidth = _arrangedFor.X / static_cast<float>(_columns);
    forCells(first, last, [&](int i) {
        if (_cells[i]) {
            _cells[i]->SetActive(true);
            return;
        }
        // The columns share the whole width and each cell stands in the middle of its own: a width
        // of 330 with cells of 100 makes columns of 110, and the second cell starts at 1.5 * 110 -
        // 50 = 115.
        const Vector2 place{(static_cast<float>(i % _columns) + 0.5f) * columnWidth - CellSize.X / 2,
                            -Margin - CellSize.Y * static_cast<float>(i / _columns)};
        _cells[i] = &Area->Content->AddChild("Item " + std::to_string(i + 1), [&](SceneObject& cell) {
            cell.Rect()->Place(Anchor::UpperLeft, place, CellSize);
            _fill(cell, i);
        });
    });
}

ItemGrid& AddItemGrid(SceneObject& parent, std::string name, Vector2 cellSize)
{
    SceneObject& made = parent.AddChild(std::move(name), [&](SceneObject& object) {
        object.Add<Image>().Tint = Colors::Clear; // so that it can be dragged between the cells
        object.Add<ClipArea>();
        SceneObject& content = object.AddChild("Content");
        content.Rect()->Place(Anchor::UpperLeft, {}, {100, 100});
        auto& area = object.Add<ScrollArea>();
        area.Content = &content;
        object.AddWith<ItemGrid>([&](ItemGrid& grid) {
            grid.Area = &area;
            grid.CellSize = cellSize;
        });
    });
    return *made.Get<ItemGrid>();
}
