/*
 * Keeps the screen's size and safe area, and publishes OnResized only when a setter brings a
 * different value.
 */
#include "engine/input/Screen.h"

Rectangle Screen::SafeArea() const
{
    return _safeArea.IsEmpty() ? Rectangle{0, 0, _size.X, _size.Y} : _safeArea;
}

void Screen::SetSafeArea(const Rectangle& area)
{
    if (area == _safeArea)
        return;
    _safeArea = area;
    OnResized.Publish();
}

void Screen::SetSize(Vector2 size)
{
    if (size == _size)
        return;
    _size = size;
    OnResized.Publish();
}
