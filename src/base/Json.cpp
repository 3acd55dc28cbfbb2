#include "base/Json.h"

#include <cmath>

namespace
{
constexpr int GreatestDepth = 64; // so that a text can't exhaust the stack

bool IsDigit(char character)
{
    return character >= '0' && character <= '9';
}

void AppendUtf8(std::string& text, std::uint32_t code)
{
    if (code < 0x80) {
        text += static_cast<char>(code);
        return;
    }
    const int following = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
    constexpr int FirstBits[] = {0, 0xC0, 0xE0, 0xF0};
    text += static_cast<char>(FirstBits[following] | (code >> (6 * following)));
    for (int shift = 6 * (following - 1); shift >= 0; shift -= 6)
        text += static_cast<char>(0x80 | ((code >> shift) & 0x3F));
}
} // namespace

bool JsonReader::Fail(std::string_view problem)
{
    if (_problem.empty())
        _problem = Format("{0} at character {1}", problem, _position);
    return false;
}

void JsonReader::SkipSpace()
{
    while (_position < _text.size() && std::string_view(" \t\r\n").find(_text[_position]) != std::string_view::npos)
        ++_position;
}

bool JsonReader::SkipMark(char mark)
{
    SkipSpace();
    if (_position == _text.size() || _text[_position] != mark)
        return false;
    ++_position;
    return true;
}

bool JsonReader::Expect(char mark)
{
    return SkipMark(mark) || Fail(Format("'{0}' expected", mark));
}

bool JsonReader::EnterLevel()
{
    return ++_depth <= GreatestDepth || Fail("nested too deeply");
}

bool JsonReader::ReadEnd()
{
    SkipSpace();
    return _position == _text.size() || Fail("end expected");
}

bool JsonReader::ReadBool(bool& value)
{
    SkipSpace();
    for (const bool known : {true, false}) {
        const std::string_view word = known ? "true" : "false";
        if (_text.substr(_position, word.size()) == word) {
            _position += word.size();
            value = known;
            return true;
        }
    }
    return Fail("true or false expected");
}

bool JsonReader::ReadNumberText(std::string_view& number)
{
    SkipSpace();
    std::size_t end = _position;
    const auto at = [&](std::string_view characters) {
        return end < _text.size() && characters.find(_text[end]) != std::string_view::npos;
    };
    const auto skipDigits = [&] {
        const std::size_t start = end;
        while (end < _text.size() && IsDigit(_text[end]))
            ++end;
        return end > start;
    };
    if (at("-"))
        ++end;
    if (at("0"))
        ++end;
    else if (!skipDigits())
        return Fail("number expected");
    if (at(".") && (++end, !skipDigits()))
        return Fail("digit expected");
    if (at("eE")) {
        ++end;
        if (at("+-"))
            ++end;
        if (!skipDigits())
            return Fail("digit expected");
    }
    number = _text.substr(_position, end - _position);
    _position = end;
    return true;
}

bool JsonReader::ReadText(std::string& text)
{
    if (!Expect('"'))
        return false;
    text.clear();
    while (_position < _text.size()) {
        const char character = _text[_position++];
        if (character == '"')
            return true;
        if (static_cast<unsigned char>(character) < 0x20)
            return Fail("control character in a text");
        if (character != '\\')
            text += character;
        else if (!ReadEscape(text))
            return false;
    }
    return Fail("unfinished text");
}

bool JsonReader::ReadEscape(std::string& text)
{
    static constexpr std::string_view Letters = "\"\\/bfnrt";
    static constexpr std::string_view Meanings = "\"\\/\b\f\n\r\t";
    const char letter = _position < _text.size() ? _text[_position++] : '\0';
    if (const std::size_t index = Letters.find(letter); index != std::string_view::npos) {
        text += Meanings[index];
        return true;
    }
    std::uint32_t code = 0;
    if (letter != 'u' || !ReadHexadecimal(code))
        return Fail("unknown escape");
    if (code >= 0xD800 && code < 0xE000) { // two halves make one character
        std::uint32_t second = 0;
        const bool hasSecond = code < 0xDC00 && _text.substr(_position, 2) == "\\u" && (_position += 2, true);
        if (!hasSecond || !ReadHexadecimal(second) || second < 0xDC00 || second >= 0xE000)
            return Fail("half a character");
        code = 0x10000 + ((code - 0xD800) << 10) + (second - 0xDC00);
    }
    AppendUtf8(text, code);
    return true;
}

bool JsonReader::ReadHexadecimal(std::uint32_t& code)
{
    const std::string_view digits = _text.substr(_position, 4);
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
    _position += digits.size();
    return digits.size() == 4 && error == std::errc() && end == digits.data() + 4;
}

bool JsonReader::SkipValue()
{
    SkipSpace();
    const char next = _position < _text.size() ? _text[_position] : '\0';
    if (next == '{')
        return ReadObject([this](std::string_view) { return SkipValue(); });
    if (next == '[')
        return ReadArray([this] { return SkipValue(); });
    if (next == '"') {
        std::string text;
        return ReadText(text);
    }
    if (next == 't' || next == 'f') {
        bool value = false;
        return ReadBool(value);
    }
    if (_text.substr(_position, 4) == "null") {
        _position += 4;
        return true;
    }
    std::string_view number;
    return ReadNumberText(number);
}

bool JsonReader::Read(JsonText& value)
{
    SkipSpace();
    const std::size_t start = _position;
    if (!SkipValue())
        return false;
    value.Text = _text.substr(start, _position - start);
    return true;
}

void AppendJsonText(std::string& json, std::string_view text)
{
    json += '"';
    for (const char character : text) {
        if (character == '"' || character == '\\')
            json += '\\';
        if (character == '\n')
            json += "\\n";
        else if (static_cast<unsigned char>(character) < 0x20)
            (json += "\\u00") += {"0123456789abcdef"[character >> 4], "0123456789abcdef"[character & 15]};
        else
            json += character;
    }
    json += '"';
}

// JSON has no word for what is not a number.
void AppendJsonNumber(std::string& json, double value)
{
    json += std::isfinite(value) ? ToText(value) : "0";
}
void AppendJsonNumber(std::string& json, float value)
{
    json += std::isfinite(value) ? ToText(value) : "0";
}
