#include "engine/loop/DeviceReader.h"
#include "engine/draw/Graphics.h"
#include "engine/input/Input.h"
#include "engine/input/Screen.h"
#include "engine/window/Window.h"
#include <SDL.h>

DeviceReader::DeviceReader(Window& window, Graphics& graphics, Screen& screen, Input& input)
    : _window(window), _graphics(graphics), _screen(screen), _input(input)
{
    // Fingers are told as fingers, the mouse as a mouse.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    MeasureDisplay();
    _screen.SetSize(_graphics.Size());
}

void DeviceReader::MeasureDisplay()
{
    _screen.RefreshRate = _window.RefreshRate();
    _screen.PixelsPerPoint = _window.PixelsPerPoint();
}

Vector2 DeviceReader::ToPixels(int x, int y) const
{
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(_window.Handle(), &width, &height);
    const Vector2 pixels = _graphics.Size();
    return {static_cast<float>(x) * pixels.X / static_cast<float>(width),
            pixels.Y - static_cast<float>(y) * pixels.Y / static_cast<float>(height)};
}

bool DeviceReader::Read()
{
    bool goesOn = true;
    SDL_Event event;
    while (SDL_PollEvent(&event))
        goesOn &= Take(event);
    _screen.SetSize(_graphics.Size());
    return goesOn;
}

bool DeviceReader::Take(const SDL_Event& event)
{
    const auto button = [](int number) {
        return number == SDL_BUTTON_RIGHT    ? PointerButton::Right
               : number == SDL_BUTTON_MIDDLE ? PointerButton::Middle
                                             : PointerButton::Left;
    };
    switch (event.type) {
    case SDL_QUIT:
        return false;
    case SDL_MOUSEMOTION:
        _input.Send(DeviceEvents::MouseMoved{ToPixels(event.motion.x, event.motion.y)});
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button <= SDL_BUTTON_RIGHT)
            _input.Send(DeviceEvents::MouseButton{ToPixels(event.button.x, event.button.y), button(event.button.button),
                                                  event.type == SDL_MOUSEBUTTONDOWN});
        break;
    case SDL_MOUSEWHEEL:
        _input.Send(DeviceEvents::MouseMoved{ToPixels(event.wheel.mouseX, event.wheel.mouseY)});
        _input.Send(DeviceEvents::Wheel{{event.wheel.preciseX, event.wheel.preciseY}});
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        const Vector2 size = _graphics.Size();
        _input.Send(DeviceEvents::Finger{event.tfinger.fingerId,
                                         {event.tfinger.x * size.X, (1 - event.tfinger.y) * size.Y},
                                         event.type == SDL_FINGERDOWN ? TouchPhase::Began
                                         : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                                      : TouchPhase::Moved});
        break;
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        _input.Send(DeviceEvents::KeyChanged{static_cast<Key>(event.key.keysym.sym), event.type == SDL_KEYDOWN,
                                             event.key.repeat != 0});
        break;
    case SDL_TEXTINPUT:
        _input.Send(DeviceEvents::Typed{event.text.text});
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_DISPLAY_CHANGED)
            MeasureDisplay();
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            _input.Send(DeviceEvents::FocusLost{});
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST || event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED)
            _screen.OnFocus.Publish(event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED);
        break;
    case SDL_APP_WILLENTERBACKGROUND:
    case SDL_APP_DIDENTERFOREGROUND:
        _isPaused = event.type == SDL_APP_WILLENTERBACKGROUND;
        if (_isPaused)
            _input.Send(DeviceEvents::FocusLost{});
        _screen.OnPause.Publish(_isPaused);
        break;
    default:
        break;
    }
    return true;
}
