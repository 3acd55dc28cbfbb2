#pragma once
#include "engine/math/Rectangle.h"
#include <string>

struct SDL_Window;

struct WindowOptions {
    std::string Title = "Gorvald";
    int Width = 1280;
    int Height = 720;
    bool IsFullScreen = false;
    std::string Orientations = "LandscapeLeft LandscapeRight"; // in which a phone may be held
};

// The window that shows the game. With SDL_VIDEODRIVER=offscreen nobody sees it, and all else is the same.
class Window
{
public:
    explicit Window(const WindowOptions& options = {}); // throws when the device has no display
    ~Window();
    Window(const Window&) = delete;

    SDL_Window* Handle() const { return _window; }
    void SetSize(int width, int height);
    void Hide();
    void LetDisplaySleep(bool maySleep);      // once nobody has touched the device for a while
    int RefreshRate() const;                  // frames a second; 60 when the display does not tell
    float PixelsPerPoint() const;             // as Screen has it
    Rectangle SafeArea(Vector2 pixels) const; // of a phone, whose picture has so many pixels; else empty

private:
    SDL_Window* _window;
};
