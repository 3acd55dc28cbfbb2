#include "spare/data/EdMapSerializer.h"

#include <nlohmann/json.hpp>

#include <charconv>
#include <cmath>
#include <limits>
#include <stdexcept>

namespace QvEd::EdMapSerializer
{
namespace
{
const Dict* Find(const Dict& dict, std::string_view key)
{
    const auto found = dict.find(key);
    return found == dict.end() ? nullptr : &*found;
}

std::optional<double> ToNumber(const Dict& value)
{
    if (value.is_boolean())
        return value.get<bool>() ? 1 : 0;
    if (value.is_number())
        return std::nearbyint(value.get<double>());
    if (!value.is_string())
        return std::nullopt;
    const auto& text = value.get_ref<const std::string&>();
    std::int64_t number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    return read.ec == std::errc() && read.ptr == text.data() + text.size() ? std::optional(double(number))
                                                                           : std::nullopt;
}

template <class Whole>
std::optional<Whole> ToWhole(const Dict* value)
{
    using Range = std::numeric_limits<Whole>;
    const std::optional<double> number = value ? ToNumber(*value) : std::nullopt;
    return number && *number >= Range::min() && *number <= Range::max() ? std::optional(static_cast<Whole>(*number))
                                                                        : std::nullopt;
}
} // namespace

Dict CreateTileCoordDict(QvSim::TileCoord coord)
{
    Dict dict;
    WriteCoordInto(dict, coord);
    return dict;
}

void WriteCoordInto(Dict& dict, QvSim::TileCoord coord)
{
    dict["x"] = coord.X;
    dict["z"] = coord.Z;
}

std::optional<QvSim::TileCoord> TryReadTileCoordDict(const Dict& dict)
{
    const std::optional<std::int32_t> x = TryParseInt(dict, "x"), z = TryParseInt(dict, "z");
    return x && z ? std::optional(QvSim::TileCoord(*x, *z)) : std::nullopt;
}

std::optional<std::int32_t> TryParseInt(const Dict& dict, std::string_view key)
{
    return ToWhole<std::int32_t>(Find(dict, key));
}

std::optional<std::uint16_t> TryParseUShort(const Dict& dict, std::string_view key)
{
    return ToWhole<std::uint16_t>(Find(dict, key));
}

std::optional<bool> TryParseBool(const Dict& dict, std::string_view key)
{
    const Dict* value = Find(dict, key);
    if (value && value->is_string())
        return *value == "true" ? std::optional(true) : *value == "false" ? std::optional(false) : std::nullopt;
    const std::optional<double> number = value ? ToNumber(*value) : std::nullopt;
    return number ? std::optional(*number != 0) : std::nullopt;
}

const Dict* TryParseDict(const Dict& parent, std::string_view key)
{
    const Dict* value = Find(parent, key);
    return value && value->is_object() ? value : nullptr;
}

const Dict* TryParseObjectList(const Dict& parent, std::string_view key)
{
    const Dict* value = Find(parent, key);
    return value && value->is_array() ? value : nullptr;
}

std::optional<std::vector<std::uint16_t>> TryParseUShortList(const Dict& parent, std::string_view key)
{
    const Dict* values = TryParseObjectList(parent, key);
    if (!values)
        return std::nullopt;
    std::vector<std::uint16_t> list;
    for (const Dict& value : *values) {
        const auto number = ToWhole<std::uint16_t>(&value);
        if (!number)
            throw std::invalid_argument("A value under " + std::string(key) + " is no number from 0 to 65535.");
        list.push_back(*number);
    }
    return list;
}
} // namespace QvEd::EdMapSerializer
