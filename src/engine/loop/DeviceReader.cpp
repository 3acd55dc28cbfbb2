#include "engine/loop/DeviceReader.h"
#include "engine/draw/Graphics.h"
#include "engine/input/Input.h"
#include "engine/input/Screen.h"
#include "engine/window/Window.h"
#include <SDL.h>

namespace
{
constexpr float KeyboardShare = 0.6f; // of a phone that lies: what its keyboard covers at most

// A phone's way back is Escape.
Key KeyOf(SDL_Keycode code)
{
    return static_cast<Key>(code == SDLK_AC_BACK ? SDLK_ESCAPE : code);
}

PointerButton ButtonOf(int number)
{
    if (number == SDL_BUTTON_RIGHT)
        return PointerButton::Right;
    return number == SDL_BUTTON_MIDDLE ? PointerButton::Middle : PointerButton::Left;
}

TouchPhase PhaseOf(std::uint32_t eventType)
{
    if (eventType == SDL_FINGERDOWN)
        return TouchPhase::Began;
    return eventType == SDL_FINGERUP ? TouchPhase::Ended : TouchPhase::Moved;
}
} // namespace

DeviceReader::DeviceReader(Window& window, Graphics& graphics, Screen& screen, Input& input)
    : _window(window), _graphics(graphics), _screen(screen), _input(input)
{
    // Fingers are told as fingers, the mouse as a mouse.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"); // long words are told whole
    MeasureDisplay();
    _screen.SetSize(_graphics.Size());
}

void DeviceReader::MeasureDisplay()
{
    _screen.RefreshRate = _window.RefreshRate();
    _screen.PixelsPerPoint = _window.PixelsPerPoint();
    if (const Rectangle safe = _window.SafeArea(_graphics.Size()); !safe.IsEmpty())
        _screen.SetSafeArea(safe);
}

// Devices tell whether their keyboard is open, not how high it is.
void DeviceReader::NoteKeyboard()
{
    const bool isOpen = SDL_IsScreenKeyboardShown(_window.Handle());
    if (std::exchange(_hasKeyboard, isOpen) != isOpen)
        _screen.SetKeyboardHeight(isOpen ? _screen.Size().Y * KeyboardShare : 0);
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
    _heardPlayer = false;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        _heardPlayer |= event.type >= SDL_KEYDOWN && event.type < SDL_CLIPBOARDUPDATE; // keys, mouse and fingers
        goesOn &= Take(event);
    }
    if (const Vector2 size = _graphics.Size(); !(size == _screen.Size())) {
        MeasureDisplay(); // turned, it has its notch elsewhere
        _screen.SetSize(size);
    }
    NoteKeyboard();
    return goesOn;
}

bool DeviceReader::Take(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
    case SDL_APP_TERMINATING:
        return false;
    case SDL_MOUSEMOTION:
        _input.Send(DeviceEvents::MouseMoved{ToPixels(event.motion.x, event.motion.y)});
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button <= SDL_BUTTON_RIGHT)
            _input.Send(DeviceEvents::MouseButton{ToPixels(event.button.x, event.button.y),
                                                  ButtonOf(event.button.button), event.type == SDL_MOUSEBUTTONDOWN});
        break;
    case SDL_MOUSEWHEEL:
        _input.Send(DeviceEvents::MouseMoved{ToPixels(event.wheel.mouseX, event.wheel.mouseY)});
        _input.Send(DeviceEvents::Wheel{{event.wheel.preciseX, event.wheel.preciseY}});
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        const Vector2 size = _graphics.Size();
        _input.Send(DeviceEvents::Finger{
            event.tfinger.fingerId, {event.tfinger.x * size.X, (1 - event.tfinger.y) * size.Y}, PhaseOf(event.type)});
        break;
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        _input.Send(
            DeviceEvents::KeyChanged{KeyOf(event.key.keysym.sym), event.type == SDL_KEYDOWN, event.key.repeat != 0});
        break;
    case SDL_TEXTINPUT:
        _input.Send(DeviceEvents::Typed{event.text.text});
        break;
    case SDL_TEXTEDITING:
        _input.Send(DeviceEvents::Composed{event.edit.text});
        break;
    case SDL_TEXTEDITING_EXT:
        _input.Send(DeviceEvents::Composed{event.editExt.text});
        SDL_free(event.editExt.text);
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_DISPLAY_CHANGED)
            MeasureDisplay();
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            _input.Send(DeviceEvents::FocusLost{});
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST || event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED)
            _screen.OnFocus.Publish(event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED);
        NoteWhetherHidden();
        break;
    case SDL_APP_WILLENTERBACKGROUND:
    case SDL_APP_DIDENTERFOREGROUND:
        _isPutAway = event.type == SDL_APP_WILLENTERBACKGROUND;
        NoteWhetherHidden();
        break;
    default:
        break;
    }
    return true;
}

void DeviceReader::NoteWhetherHidden()
{
    const bool isHidden =
        _isPutAway || (SDL_GetWindowFlags(_window.Handle()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) != 0;
    if (std::exchange(_isHidden, isHidden) == isHidden)
        return;
    if (isHidden)
        _input.Send(DeviceEvents::FocusLost{});
    _screen.OnPause.Publish(isHidden);
}
