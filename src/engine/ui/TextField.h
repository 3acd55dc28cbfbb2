#pragma once
#include "engine/input/Keyboard.h"
#include "engine/ui/PointerHandlers.h"
#include "engine/ui/ValueWidget.h"

class Clock;
class Fonts;
class Screen;
class Text;

// One line to type into. Each edit raises the change event; Enter, Escape and a press elsewhere end the typing. A
// phone's keyboard never hides it: its canvas moves up meanwhile.
class TextField final : public ValueWidget<std::string>, public ITextTarget, public IPointerHandler
{
public:
    Event<std::string> OnEnded;
    Event<> OnEntered; // ended by Enter: in a window with one thing to do, that does it

    Text* Words = nullptr;
    SceneObject* Placeholder = nullptr;  // active while nothing is typed
    SceneObject* Caret = nullptr;        // a sibling of the words, like the next one
    SceneObject* ComposedLine = nullptr; // below letters that are still being composed; may be missing
    bool WholeNumbersOnly = false;
    int GreatestLength = 1000; // in characters: whoever pastes a book hasn't meant it

    int Length() const; // in characters, not bytes
    bool HasFocus() const;
    void Focus();

    void Inject(Container& services) override;
    void OnEnable() override { Show(); }
    void Update() override; // the caret blinks
    void OnDisable() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnTyped(const std::string& text) override;
    void OnComposed(const std::string& text) override;
    void OnKey(Key key) override;
    void OnFocus(bool hasFocus) override;

private:
    std::string Allowed(std::string text) const override;
    void Show() override;
    void Replace(std::size_t from, std::size_t to, const std::string& text);
    std::size_t Before(std::size_t place) const; // the next character to the left, and to the right
    std::size_t After(std::size_t place) const;
    float WidthOf(std::string_view text) const;
    void KeepInSight() const;

    Keyboard* _keyboard = nullptr;
    Fonts* _fonts = nullptr;
    Clock* _clock = nullptr;
    const Screen* _screen = nullptr;
    std::size_t _caret = 0; // in bytes
    std::string _composed;  // stands at the caret, but is not typed yet
    double _caretMoved = 0; // when it last did: it is always seen while it moves
};
