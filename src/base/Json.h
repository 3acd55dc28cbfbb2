#pragma once
#include "base/Fields.h"
#include "base/Result.h"
#include "base/Text.h"

#include <charconv>
#include <concepts>
#include <cstdint>
#include <string>
#include <vector>

// JSON of plain records (see Fields.h). A record can hold truth values, whole numbers, floats, enumerations (as
// numbers), texts, other records, JsonText, and vectors of these.

// A field of any kind, kept as the JSON that it is, for somebody else to read.
struct JsonText {
    std::string Text = "null";
    bool operator==(const JsonText&) const = default;
};

template <class T>
std::string WriteJson(const T& record); // without white space; the fields of base records first

// Missing keys keep their defaults, unknown ones are passed over. Anything else that does not fit refuses the text.
template <class T>
Result<T> ReadJson(std::string_view text, std::size_t greatestLength);

// ---------------------------------------------------------------- how it works

// Reads a text from front to back. The first thing that does not fit stops it: from then on everything answers false.
class JsonReader
{
public:
    explicit JsonReader(std::string_view text) : _text(text) {}

    template <class T>
    bool Read(T& value);
    bool Read(JsonText& value);
    bool SkipValue();
    bool ReadEnd(); // nothing but white space is left
    const std::string& Problem() const { return _problem; }

private:
    bool ReadText(std::string& text);
    bool ReadBool(bool& value);
    bool ReadNumberText(std::string_view& number);
    // Calls readMember(key) or readItem() for each; the call must read one value.
    template <class Function>
    bool ReadObject(Function readMember);
    template <class Function>
    bool ReadArray(Function readItem);

    bool Fail(std::string_view problem);
    bool SkipMark(char mark); // false if something else comes next
    bool Expect(char mark);
    bool EnterLevel();
    bool ReadEscape(std::string& text);
    bool ReadHexadecimal(std::uint32_t& code);
    void SkipSpace();

    std::string_view _text;
    std::size_t _position = 0;
    int _depth = 0;
    std::string _problem;
};

void AppendJsonText(std::string& json, std::string_view text);
void AppendJsonNumber(std::string& json, double value);
void AppendJsonNumber(std::string& json, float value);

template <class T>
struct IsVector : std::false_type {
};
template <class T>
struct IsVector<std::vector<T>> : std::true_type {
};

template <class T>
void AppendJson(std::string& json, const T& value)
{
    if constexpr (PlainRecord<T>) {
        json += '{';
        T::Fields::VisitAll(value, [&json, first = true](std::string_view name, const auto& field, bool) mutable {
            if (!std::exchange(first, false))
                json += ',';
            AppendJsonText(json, name);
            json += ':';
            AppendJson(json, field);
        });
        json += '}';
    } else if constexpr (IsVector<T>::value) {
        json += '[';
        for (const auto& item : value) {
            if (&item != &value.front())
                json += ',';
            AppendJson(json, item);
        }
        json += ']';
    } else if constexpr (std::same_as<T, JsonText>) {
        json += value.Text;
    } else if constexpr (std::same_as<T, bool>) {
        json += value ? "true" : "false";
    } else if constexpr (std::is_enum_v<T>) {
        json += std::to_string(static_cast<std::underlying_type_t<T>>(value));
    } else if constexpr (std::integral<T>) {
        json += std::to_string(value);
    } else if constexpr (std::floating_point<T>) {
        AppendJsonNumber(json, value);
    } else {
        AppendJsonText(json, value);
    }
}

template <class T>
std::string WriteJson(const T& record)
{
    std::string json;
    AppendJson(json, record);
    return json;
}

template <class T>
Result<T> ReadJson(std::string_view text, std::size_t greatestLength)
{
    if (text.size() > greatestLength)
        return Refusal("The text is too long.");
    if (!IsUtf8(text))
        return Refusal("The text is not UTF-8.");
    T record{};
    JsonReader reader(text);
    if (reader.Read(record) && reader.ReadEnd())
        return record;
    return Refusal(reader.Problem());
}

template <class Function>
bool JsonReader::ReadObject(Function readMember)
{
    if (!Expect('{') || !EnterLevel())
        return false;
    if (!SkipMark('}')) {
        std::string key;
        do {
            if (!ReadText(key) || !Expect(':') || !readMember(key))
                return false;
        } while (SkipMark(','));
        if (!Expect('}'))
            return false;
    }
    --_depth;
    return true;
}

template <class Function>
bool JsonReader::ReadArray(Function readItem)
{
    if (!Expect('[') || !EnterLevel())
        return false;
    if (!SkipMark(']')) {
        do {
            if (!readItem())
                return false;
        } while (SkipMark(','));
        if (!Expect(']'))
            return false;
    }
    --_depth;
    return true;
}

template <class T>
bool JsonReader::Read(T& value)
{
    if constexpr (PlainRecord<T>) {
        return ReadObject([&](std::string_view key) {
            bool known = false;
            bool fits = true;
            T::Fields::VisitAll(value, [&](std::string_view name, auto& field, bool) {
                if (known || name != key)
                    return;
                known = true;
                fits = Read(field);
            });
            return known ? fits : SkipValue();
        });
    } else if constexpr (IsVector<T>::value) {
        value.clear();
        return ReadArray([&] {
            typename T::value_type item{};
            if (!Read(item))
                return false;
            value.push_back(std::move(item));
            return true;
        });
    } else if constexpr (std::same_as<T, bool>) {
        return ReadBool(value);
    } else if constexpr (std::is_enum_v<T>) {
        std::underlying_type_t<T> number{};
        if (!Read(number))
            return false;
        value = static_cast<T>(number);
        return true;
    } else if constexpr (std::integral<T> || std::floating_point<T>) {
        std::string_view number;
        if (!ReadNumberText(number))
            return false;
        const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), value);
        return (error == std::errc() && end == number.data() + number.size()) || Fail("number out of range");
    } else {
        return ReadText(value);
    }
}
