#pragma once
#include "base/Fields.h"
#include "base/Result.h"
#include "base/Text.h"

#include <nlohmann/json_fwd.hpp>

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

// JSON of plain records (see Fields.h). A record can hold truth values, whole numbers, floats, enumerations (as
// numbers), texts, other records, JsonText, and vectors of these.

// A field of any kind, kept as JSON for somebody else to read.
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

// Takes a parsed text apart. The first thing that does not fit stops it, and is remembered with its place.
class JsonReader
{
public:
    using Json = nlohmann::ordered_json;

    template <class T>
    bool Read(const Json& json, T& value);
    bool Read(const Json& json, JsonText& value);
    bool Read(const Json& json, bool& value);
    bool Read(const Json& json, std::string& value);
    bool Read(const Json& json, double& value);
    bool Read(const Json& json, float& value);
    std::string Problem() const { return _path.empty() ? _problem : _path + ": " + _problem; }

private:
    bool ReadWhole(const Json& json, std::int64_t& value); // false also for those that fit only the other one
    bool ReadWhole(const Json& json, std::uint64_t& value);
    bool IsObject(const Json& json);
    bool IsArray(const Json& json);
    static const Json* Find(const Json& object, std::string_view key); // none when it is missing
    static std::size_t Count(const Json& array);
    static const Json& Item(const Json& array, std::size_t index);
    bool Fail(std::string_view problem);
    bool FailIn(std::string_view place); // goes one step out

    std::string _problem;
    std::string _path;
};

// Hands the parsed text to the function. What is no JSON gives a reason instead.
std::string ParseJson(std::string_view text, const std::function<void(const JsonReader::Json&)>& use);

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
    T record{};
    JsonReader reader;
    bool fits = false;
    const std::string problem =
        ParseJson(text, [&](const JsonReader::Json& json) { fits = reader.Read(json, record); });
    if (fits)
        return record;
    return Refusal(problem.empty() ? reader.Problem() : problem);
}

template <class T>
bool JsonReader::Read(const Json& json, T& value)
{
    if constexpr (PlainRecord<T>) {
        bool fits = IsObject(json);
        T::Fields::VisitAll(value, [&](std::string_view name, auto& field, bool) {
            const Json* member = fits ? Find(json, name) : nullptr;
            if (member && !Read(*member, field))
                fits = FailIn(name);
        });
        return fits;
    } else if constexpr (IsVector<T>::value) {
        if (!IsArray(json))
            return false;
        value.clear();
        value.reserve(Count(json));
        for (std::size_t i = 0; i < Count(json); ++i) {
            typename T::value_type item{};
            if (!Read(Item(json, i), item))
                return FailIn(std::to_string(i));
            value.push_back(std::move(item));
        }
        return true;
    } else if constexpr (std::is_enum_v<T>) {
        std::underlying_type_t<T> number{};
        if (!Read(json, number))
            return false;
        value = static_cast<T>(number);
        return true;
    } else {
        static_assert(std::integral<T>);
        std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t> number{};
        if (!ReadWhole(json, number))
            return false;
        if (!std::in_range<T>(number))
            return Fail("number out of range");
        value = static_cast<T>(number);
        return true;
    }
}
