#include "engine/window/Window.h"
#include <SDL.h>
#include <algorithm>
#include <cstdlib>
#include <stdexcept>

Window::Window(const WindowOptions& options)
{
    Uint32 flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (options.IsFullScreen)
        flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("The game needs a display: ") + SDL_GetError());
    // The library falls back on drivers that show nothing. They are for those who ask for them.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if ((driver == "offscreen" || driver == "dummy") && !std::getenv("SDL_VIDEODRIVER")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("The game needs a display, and found none. SDL_VIDEODRIVER=offscreen plays without.");
    }
    SDL_SetHint(SDL_HINT_ORIENTATIONS, options.Orientations.c_str()); // a phone reads it when it makes the window
    _window = SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.Width,
                               options.Height, flags);
    if (!_window) {
        std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("no window: " + reason);
    }
}

Window::~Window()
{
    SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::SetSize(int width, int height)
{
    SDL_SetWindowSize(_window, width, height);
}

void Window::Hide()
{
    SDL_HideWindow(_window);
}

void Window::LetDisplaySleep(bool maySleep)
{
    maySleep ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}

int Window::RefreshRate() const
{
    SDL_DisplayMode mode;
    bool isKnown = SDL_GetWindowDisplayMode(_window, &mode) == 0 && mode.refresh_rate > 0;
    return isKnown ? mode.refresh_rate : 60;
}

// Phones tell how dense they are, desktops how much larger they want everything.
float Window::PixelsPerPoint() const
{
    constexpr float pointsPerInch = 160;
    float dotsPerInch = 0;
    SDL_GetDisplayDPI(std::max(0, SDL_GetWindowDisplayIndex(_window)), &dotsPerInch, nullptr, nullptr);
    int width = 1, pixels = 1;
    SDL_GetWindowSize(_window, &width, nullptr);
    SDL_GetWindowSizeInPixels(_window, &pixels, nullptr);
    return std::clamp(std::max(dotsPerInch / pointsPerInch, float(pixels) / float(width)), 1.0f, 5.0f);
}

// A desktop's usable part is about windows and task bars; a game there has its window to itself.
Rectangle Window::SafeArea(Vector2 pixels) const
{
    const std::string_view platform = SDL_GetPlatform();
    const int display = std::max(0, SDL_GetWindowDisplayIndex(_window));
    SDL_Rect all, usable;
    if ((platform != "Android" && platform != "iOS") || SDL_GetDisplayBounds(display, &all) != 0 ||
        SDL_GetDisplayUsableBounds(display, &usable) != 0 || all.w <= 0 || all.h <= 0)
        return {};
    const Vector2 unit = pixels / Vector2{float(all.w), float(all.h)};
    return {float(usable.x - all.x) * unit.X, float(all.y + all.h - usable.y - usable.h) * unit.Y,
            float(usable.w) * unit.X, float(usable.h) * unit.Y};
}
