/*
 * Records which keys went down, went up or are held, and passes keys and text to the focused
 * target. The down and up lists cover one frame, so StartFrame has to come before that frame's
 * events. While a target has the focus, queries through IsTold hide keys other than Escape, but
 * _held goes on recording them.
 */
#include "engine/input/Keyboard.h"
#include <SDL_clipboard.h>
#include <SDL_keyboard.h>

// The keys checked here share SDL's codes; should they drift apart, the build stops.
static_assert(int(Key::F1) == SDLK_F1 && int(Key::Home) == SDLK_HOME && int(Key::End) == SDLK_END &&
              int(Key::Up) == SDLK_UP && int(Key::RightAlt) == SDLK_RALT);

static bool Has(const std::vector<Key>& keys, Key key)
{
    return std::ranges::find(keys, key) != keys.end();
}

bool Keyboard::WentDown(Key key) const
{
    return Has(_down, key);
}

bool Keyboard::WentUp(Key key) const
{
    return Has(_up, key);
}

bool Keyboard::IsHeld(Key key) const
{
    return IsTold(key) && Has(_held, key);
}

bool Keyboard::IsControlHeld() const
{
    return Has(_held, Key::LeftControl) || Has(_held, Key::RightControl);
}

void Keyboard::SetFocus(ITextTarget* target)
{
    ITextTarget* before = _focus.Get();
    if (before == target)
        return;
    _focus = target;
    // Brings up a phone's keyboard.
    if (target)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
    if (before)
        before->OnFocus(false);
    // The old target may have moved the focus elsewhere while it was told of its loss; then this
    // one hears nothing.
    if (target && _focus.Get() == target)
        target->OnFocus(true);
}

void Keyboard::ShowCaretAt(Vector2 pixels) const
{
    SDL_Window* window = SDL_GetKeyboardFocus();
    if (!window || SDL_HasScreenKeyboardSupport()) // phones would move the whole picture for it, as the canvas does
        return;
    int width = 1, height = 1, pixelWidth = 1;
    SDL_GetWindowSize(window, &width, &height);
    SDL_GetWindowSizeInPixels(window, &pixelWidth, nullptr);
    // SDL counts window points from the top: in a window of 800 by 600 points that is 1600 pixels
    // wide, pixel (400, 300) becomes (200, 450).
    const float points = static_cast<float>(width) / static_cast<float>(std::max(pixelWidth, 1));
    const SDL_Rect place{static_cast<int>(pixels.X * points), height - static_cast<int>(pixels.Y * points), 1, 1};
    SDL_SetTextInputRect(&place);
}

std::string Keyboard::Clipboard() const
{
    // The text belongs to the caller and goes back through SDL_free.
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Keyboard::SetClipboard(const std::string& text)
{
    SDL_SetClipboardText(text.c_str());
}

void Keyboard::StartFrame()
{
    _down.clear();
    _up.clear();
}

void Keyboard::Press(Key key, bool isRepeated)
{
    // Repeats stay out of the lists, so WentDown tells the first press only, but the target gets
    // them too.
    if (!isRepeated) {
        if (IsTold(key))
            _down.push_back(key);
        if (!Has(_held, key))
            _held.push_back(key);
    }
    if (ITextTarget* target = _focus.Get())
        target->OnKey(key);
}

void Keyboard::Release(Key key)
{
    if (IsTold(key))
        _up.push_back(key);
    std::erase(_held, key);
}

void Keyboard::Type(const std::string& text)
{
    if (ITextTarget* target = _focus.Get())
        target->OnTyped(text);
}

void Keyboard::Compose(const std::string& text)
{
    if (ITextTarget* target = _focus.Get())
        target->OnComposed(text);
}
