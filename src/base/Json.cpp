/*
 * Parses JSON under limits, reads values out of it with type checks, and appends texts and numbers
 * to JSON being written. ParseJson hands the parsed document to a callback and returns the problem
 * as text, empty on success. Within JsonReader each failed check stores its problem and returns
 * false; callers pass that outwards through FailIn, which builds the path to the faulty place.
 */
#include "base/Json.h"

#include <nlohmann/json.hpp>

#include <array>
#include <cmath>
#include <limits>
#include <stdexcept>

namespace
{
using Json = nlohmann::ordered_json;

// So that a text from outside can exhaust neither the stack nor, as keys are searched one by one, the processor.
constexpr int GreatestDepth = 64;
constexpr int MostKeys = 500;

// Called by the parser at each event; throwing from here stops the parse at once, and ParseJson
// turns the exception into its answer.
class Limits
{
public:
    bool operator()(int depth, Json::parse_event_t event, const Json&)
    {
        using Event = Json::parse_event_t;
        if (depth > GreatestDepth)
            throw std::runtime_error("nested too deeply");
        // An object's start comes with the depth around it, its keys with one more, hence the + 1.
        // The reset lets each of several objects at one depth have its own 500 keys.
        if (event == Event::object_start && depth < GreatestDepth)
            _keys[std::size_t(depth) + 1] = 0;
        if (event == Event::key && ++_keys[std::size_t(depth)] > MostKeys)
            throw std::runtime_error("too many keys");
        return true;
    }

private:
    std::array<int, GreatestDepth + 1> _keys{};
};
} // namespace

std::string ParseJson(std::string_view text, const std::function<void(const Json&)>& use)
{
    if (!IsUtf8(text))
        return "The text is not UTF-8.";
    try {
        // The document lives only until the callback returns, so no pointer or reference into it
        // may be kept. What the callback throws as a std::exception also becomes the returned
        // text.
        use(Json::parse(text, Limits()));
        return {};
    } catch (const Json::parse_error& error) {
        return Format("no JSON at character {0}", error.byte);
    } catch (const std::exception& error) {
        return error.what();
    }
}

bool JsonReader::Fail(std::string_view problem)
{
    _problem = problem;
    return false;
}

bool JsonReader::FailIn(std::string_view place)
{
    // Places arrive from the inside out: "b" and then "a" give "a.b".
    _path = _path.empty() ? std::string(place) : Format("{0}.{1}", place, _path);
    return false;
}

bool JsonReader::IsObject(const Json& json)
{
    return json.is_object() || Fail("an object expected");
}
bool JsonReader::IsArray(const Json& json)
{
    return json.is_array() || Fail("an array expected");
}

const Json* JsonReader::Find(const Json& object, std::string_view key)
{
    // The pointer leads into the object itself and lasts no longer than it; null means the key is
    // absent.
    const auto found = object.find(key);
    return found == object.end() ? nullptr : &*found;
}

std::size_t JsonReader::Count(const Json& array)
{
    return array.size();
}
const Json& JsonReader::Item(const Json& array, std::size_t index)
{
    // The library does not check the index here: it must be below Count.
    return array[index];
}

bool JsonReader::Read(const Json& json, JsonText& value)
{
    value.Text = json.dump();
    return true;
}

bool JsonReader::Read(const Json& json, bool& value)
{
    if (!json.is_boolean())
        return Fail("true or false expected");
    value = json.get<bool>();
    return true;
}

bool JsonReader::Read(const Json& json, std::string& value)
{
    if (!json.is_string())
        return Fail("a text expected");
    value = json.get_ref<const std::string&>();
    return true;
}

bool JsonReader::Read(const Json& json, double& value)
{
    if (!json.is_number())
        return Fail("a number expected");
    value = json.get<double>();
    return true;
}

bool JsonReader::Read(const Json& json, float& value)
{
    double number = 0;
    if (!Read(json, number))
        return false;
    // Checked before the cast, which is undefined for a number beyond the range of float.
    if (std::abs(number) > std::numeric_limits<float>::max())
        return Fail("number out of range");
    value = static_cast<float>(number);
    return true;
}

bool JsonReader::ReadWhole(const Json& json, std::int64_t& value)
{
    // A number written as 1.0 is refused too, as the parser stores it as floating-point.
    if (!json.is_number_integer())
        return Fail("a whole number expected");
    // Parsed numbers without a minus sign are stored unsigned; one of 2^63 or more would turn
    // negative in the conversion.
    if (json.is_number_unsigned() && !std::in_range<std::int64_t>(json.get<std::uint64_t>()))
        return Fail("number out of range");
    value = json.get<std::int64_t>();
    return true;
}

bool JsonReader::ReadWhole(const Json& json, std::uint64_t& value)
{
    if (!json.is_number_integer())
        return Fail("a whole number expected");
    // A parsed number with a minus sign is stored signed, so it ends here.
    if (!json.is_number_unsigned())
        return Fail("number out of range");
    value = json.get<std::uint64_t>();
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
    // Infinities and NaN are written as 0, which keeps the JSON readable.
    json += std::isfinite(value) ? ToText(value) : "0";
}
void AppendJsonNumber(std::string& json, float value)
{
    json += std::isfinite(value) ? ToText(value) : "0";
}
