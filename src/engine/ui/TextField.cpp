#include "engine/ui/TextField.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/text/Fonts.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"

namespace
{
bool IsInsideCharacter(char byte)
{
    return (byte & 0xc0) == 0x80;
}

int CountCharacters(std::string_view text)
{
    return static_cast<int>(std::ranges::count_if(text, [](char byte) { return !IsInsideCharacter(byte); }));
}
} // namespace

void TextField::Inject(Container& services)
{
    _keyboard = &services.Get<Keyboard>();
    _fonts = &services.Get<Fonts>();
    _clock = &services.Get<Clock>();
}

int TextField::Length() const
{
    return CountCharacters(Get());
}

bool TextField::HasFocus() const
{
    return _keyboard && _keyboard->Focus() == this;
}

void TextField::Focus()
{
    _keyboard->SetFocus(this);
}

void TextField::OnDisable()
{
    if (HasFocus())
        _keyboard->SetFocus(nullptr);
}

std::string TextField::Allowed(std::string text) const
{
    std::erase_if(text, [this](char byte) {
        const bool isControl = static_cast<unsigned char>(byte) < ' ';
        return isControl || (WholeNumbersOnly && !(byte >= '0' && byte <= '9') && byte != '-');
    });
    if (WholeNumbersOnly) // a minus stands only in front
        text.erase(std::remove(text.begin() + !text.empty(), text.end(), '-'), text.end());
    while (GreatestLength > 0 && CountCharacters(text) > GreatestLength) {
        while (IsInsideCharacter(text.back()))
            text.pop_back();
        text.pop_back();
    }
    return text;
}

std::size_t TextField::Before(std::size_t place) const
{
    while (place > 0 && IsInsideCharacter(Get()[--place])) {
    }
    return place;
}

std::size_t TextField::After(std::size_t place) const
{
    if (place < Get().size())
        place++;
    while (place < Get().size() && IsInsideCharacter(Get()[place]))
        place++;
    return place;
}

void TextField::Replace(std::size_t from, std::size_t to, const std::string& text)
{
    const std::string tail = Get().substr(to);
    const std::string whole = Get().substr(0, from) + text + tail;
    const std::string allowed = Allowed(whole);
    // What is refused leaves the caret behind what was taken.
    _caret = allowed.size() >= tail.size() ? allowed.size() - tail.size() : allowed.size();
    Set(allowed);
    _caret = std::min(_caret, Get().size()); // a handler may have set another text
    Show();
}

void TextField::OnTyped(const std::string& text)
{
    Replace(_caret, _caret, text);
}

void TextField::OnKey(Key key)
{
    if (key == Key::Enter || key == Key::Escape) {
        _keyboard->SetFocus(nullptr);
    } else if (key == Key::Backspace) {
        Replace(Before(_caret), _caret, "");
    } else if (key == Key::Delete) {
        const std::size_t caret = _caret;
        Replace(_caret, After(_caret), "");
        _caret = std::min(caret, Get().size());
    } else if (_keyboard->IsControlHeld() && key == Key::V) {
        OnTyped(_keyboard->Clipboard());
    } else if (_keyboard->IsControlHeld() && key == Key::C) {
        _keyboard->SetClipboard(Get());
    } else {
        _caret = key == Key::Left    ? Before(_caret)
                 : key == Key::Right ? After(_caret)
                 : key == Key::Home  ? 0
                 : key == Key::End   ? Get().size()
                                     : _caret;
    }
    Show();
}

void TextField::OnFocus(bool hasFocus)
{
    Show();
    if (!hasFocus)
        OnEnded.Publish(Get());
}

void TextField::OnPointerDown(const PointerEvent& event)
{
    const auto point = ScreenToLocal(Words->Rect(), event.Position, event.Camera);
    if (point) {
        const float fromLeft = point->X - Words->Rect().Area().X;
        const int characters = _fonts->CharactersWithin(Get(), Words->Style.Size, fromLeft);
        _caret = 0;
        for (int i = 0; i < characters; i++)
            _caret = After(_caret);
    }
    Focus();
    Show();
}

float TextField::WidthUpTo(std::size_t place) const
{
    return _fonts ? _fonts->Width(std::string_view(Get()).substr(0, place), Words->Style.Size, Words->Style.Bold) : 0;
}

void TextField::Show()
{
    if (!Words)
        return;
    _caret = std::min(_caret, Get().size());
    Words->Set(Get());
    if (Placeholder)
        Placeholder->SetActive(Get().empty());
    // Long texts move to the left, so that the caret stays in sight.
    const float caretPlace = WidthUpTo(_caret);
    const UIRect* room = Words->Object().Parent()->Rect();
    const float outside = std::max(0.0f, caretPlace + 2 - room->Size().X);
    Words->Rect().SetAnchoredPosition({HasFocus() ? -outside : 0, Words->Rect().AnchoredPosition().Y});
    if (Caret) {
        Caret->SetActive(HasFocus());
        Caret->Rect()->SetAnchoredPosition({caretPlace - outside, Caret->Rect()->AnchoredPosition().Y});
    }
    _caretMoved = _clock ? _clock->UnscaledTime() : 0;
}

void TextField::Update()
{
    if (Caret && HasFocus())
        Caret->SetActive(std::fmod(_clock->UnscaledTime() - _caretMoved, 1.0) < 0.5);
}
