#include "online/messages/Heard.h"

#include "online/messages/FixedText.h"

#include <algorithm>

std::string Heard::ToString() const
{
    const auto beginning = FixedText<200>::Cut(Words);
    std::string line = beginning ? beginning->Text() : "(no text)";
    std::ranges::replace_if(line, [](unsigned char byte) { return byte < ' ' || byte == 127; }, ' ');
    return line;
}
