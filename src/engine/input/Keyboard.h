#pragma once
#include "engine/input/Key.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Handle.h"
#include <string>

// Gets what is typed while it has the focus.
class ITextTarget
{
public:
    virtual ~ITextTarget() = default;
    virtual void OnTyped(const std::string& text) = 0;
    virtual void OnComposed(const std::string& /*text*/) {} // shown until it is typed or given up
    virtual void OnKey(Key key) = 0;                        // also each time that a held key repeats
    virtual void OnFocus(bool hasFocus) = 0;
};

// What happened to the keys in this frame. While a text field has the focus, only Escape is told.
class Keyboard
{
public:
    bool WentDown(Key key) const;
    bool WentUp(Key key) const;
    bool IsHeld(Key key) const;
    bool IsControlHeld() const; // either one, also while somebody types

    void SetFocus(ITextTarget* target); // null lets go
    ITextTarget* Focus() const { return _focus.Get(); }

    // Where the next letter comes, in pixels from the lower left corner: a desktop offers its choices beside it.
    void ShowCaretAt(Vector2 pixels) const;

    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

    // For the loop.
    const std::vector<Key>& Held() const { return _held; }
    void StartFrame();
    void Press(Key key, bool isRepeated = false);
    void Release(Key key);
    void Type(const std::string& text);
    void Compose(const std::string& text);

private:
    bool IsTold(Key key) const { return key == Key::Escape || !_focus; }

    std::vector<Key> _down;
    std::vector<Key> _up;
    std::vector<Key> _held;
    Handle<ITextTarget> _focus;
};
