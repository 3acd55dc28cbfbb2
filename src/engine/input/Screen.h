#pragma once
#include "engine/math/Rectangle.h"
#include "reactive/Event.h"

// What the game is shown on. Sizes are pixels; places count from the lower left corner.
class Screen
{
public:
    Vector2 Size() const { return _size; }
    Rectangle SafeArea() const;                              // free of notches and round corners
    float KeyboardHeight() const { return _keyboardHeight; } // what a phone's keyboard covers now, from below
    int RefreshRate = 60;                                    // frames a second
    float PixelsPerPoint = 1; // a point is 0.16 mm, about a pixel of a desktop: what fingers need is told in points

    Event<> OnResized;   // also when its safe area changes
    Event<bool> OnFocus; // whether the game has it now
    Event<bool> OnPause; // true when nobody sees the game any more: it is minimised, or the device has put it away

    // For the loop and for tests.
    void SetSize(Vector2 size);
    void SetSafeArea(const Rectangle& area);
    void SetKeyboardHeight(float height) { _keyboardHeight = height; }

private:
    Vector2 _size;
    Rectangle _safeArea; // empty: all of it
    float _keyboardHeight = 0;
};
