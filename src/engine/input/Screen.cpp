#include "engine/input/Screen.h"
#include <SDL_hints.h>

Rectangle Screen::SafeArea() const
{
    return _safeArea.IsEmpty() ? Rectangle{0, 0, _size.X, _size.Y} : _safeArea;
}

void Screen::AllowRotations(const Rotations& allowed)
{
    std::string names;
    const auto add = [&names](bool isAllowed, const char* name) {
        if (isAllowed)
            names += std::string(names.empty() ? "" : " ") + name;
    };
    add(allowed.LandscapeLeft, "LandscapeLeft");
    add(allowed.LandscapeRight, "LandscapeRight");
    add(allowed.Portrait, "Portrait");
    add(allowed.PortraitUpsideDown, "PortraitUpsideDown");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, names.c_str());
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
