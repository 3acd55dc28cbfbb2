#pragma once
#include "engine/math/Vector2.h"

class Graphics;
class Input;
class Screen;
class Window;
union SDL_Event;

// Reads what the window and its devices have told since the last frame.
class DeviceReader
{
public:
    DeviceReader(Window& window, Graphics& graphics, Screen& screen, Input& input);

    bool Read();                                      // false when the player has closed the game
    bool IsHidden() const { return _isHidden; }       // minimised, or put away by the device
    bool HeardPlayer() const { return _heardPlayer; } // in the last Read

private:
    bool Take(const SDL_Event& event);
    void NoteWhetherHidden();
    void NoteKeyboard();
    void MeasureDisplay();                // which another one is when the player moves the window there
    Vector2 ToPixels(int x, int y) const; // from the window's points, which count from the upper left corner

    Window& _window;
    Graphics& _graphics;
    Screen& _screen;
    Input& _input;
    bool _isPutAway = false;
    bool _isHidden = false;
    bool _hasKeyboard = false;
    bool _heardPlayer = false;
};
