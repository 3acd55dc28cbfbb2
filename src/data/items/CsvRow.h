#pragma once
#include "base/Log.h"
#include "base/Text.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// One line of a table file: cells parted by commas, without quotes.
class CsvRow
{
public:
    explicit CsvRow(std::string_view line) : _line(line) {}

    // Throws std::out_of_range beyond the last cell.
    std::string_view Cell(int column) const;
    // None if the cell holds anything but one number; blanks around it do no harm.
    std::optional<int> Integer(int column) const;
    std::optional<float> Decimal(int column) const;
    // A value of a schema enumeration by its name, as in `row.Name(1, EnumValuesStatType(), EnumNameStatType)`.
    template <class Enum, std::size_t Count>
    std::optional<Enum> Name(int column, const Enum (&values)[Count], const char* (*nameOf)(Enum)) const
    {
        for (const Enum value : values)
            if (Cell(column) == nameOf(value))
                return value;
        return std::nullopt;
    }

    std::string Text() const { return std::string(_line); }

private:
    std::string_view _line;
};

// Walks the lines of a table but for its header and empty ones.
void ForEachCsvRow(std::string_view table, const std::function<void(const CsvRow&)>& visit);

// What `parse` makes of the line. None, and the reason in the log, if it has too few cells; the log calls it `kind`.
template <class Parse>
auto TryParseCsvRow(std::string_view line, std::string_view kind, Parse parse) -> decltype(parse(CsvRow(line)))
{
    try {
        return parse(CsvRow(line));
    } catch (const std::exception& error) {
        Log::Error(Format("Failed to parse {0} row: {1}", kind, line));
        Log::Exception(error);
        return std::nullopt;
    }
}

// Tells the log why a row is left out: `return Refuse("No such stat: {0}", cell);`
template <class... Arguments>
std::nullopt_t Refuse(std::string_view pattern, const Arguments&... arguments)
{
    Log::Error(Format(pattern, arguments...));
    return std::nullopt;
}
