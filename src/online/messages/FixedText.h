#pragma once
#include "base/Text.h"

#include <optional>
#include <string>

// A text with an upper bound, as replicated variables and records hold it. Of its bytes, three are not for the text.
template <std::size_t Bytes>
class FixedText
{
public:
    static constexpr std::size_t MostText = Bytes - 3;

    FixedText() = default;
    static std::optional<FixedText> From(std::string_view text) // none when it does not fit, or is no UTF-8
    {
        if (text.size() > MostText || !IsUtf8(text))
            return {};
        FixedText fitting;
        fitting._text = text;
        return fitting;
    }
    // As much as fits, and no half character. None when it is no UTF-8.
    static std::optional<FixedText> Cut(std::string_view text)
    {
        std::size_t length = std::min(text.size(), MostText);
        while (length > 0 && length < text.size() && (static_cast<unsigned char>(text[length]) & 0xC0) == 0x80)
            --length;
        return From(text.substr(0, length));
    }

    const std::string& Text() const { return _text; }
    bool IsEmpty() const { return _text.empty(); }
    bool operator==(const FixedText&) const = default;

    void NetworkSerialize(auto& serializer)
    {
        serializer(_text);
        serializer.Require(_text.size() <= MostText);
    }

private:
    std::string _text;
};
