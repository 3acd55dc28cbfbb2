/*
 * Reveals a text letter by letter: Begin sets it, Type adds letters as time passes, Finish shows
 * the rest.
 */
#include "shell/stories/TypedWords.h"

#include "engine/ui/Text.h"

namespace
{
constexpr const char* Unseen = "<color=#00000000>";
} // namespace

void TypedWords::Begin(Text& label, std::string words)
{
    _label = &label;
    _words = std::move(words);
    _shown = 0;
    _letters = 0;
    Show();
}

void TypedWords::Type(float letters)
{
    if (AreComplete())
        return;
    // At 0.75 letters a call, the first shows none and the second one, keeping 0.5.
    for (_letters += letters; _letters >= 1 && !AreComplete(); --_letters)
        do
            ++_shown;
        while (!AreComplete() && (_words[_shown] & 0xc0) == 0x80); // a letter has several bytes
    Show();
}

void TypedWords::Finish()
{
    _shown = _words.size();
    Show();
}

void TypedWords::Show() const
{
    // The rest is written transparently, so the visible words don't move.
    _label->Set(AreComplete() ? _words : _words.substr(0, _shown) + Unseen + _words.substr(_shown) + "</color>");
}
