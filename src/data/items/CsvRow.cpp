#include "data/items/CsvRow.h"

#include "base/Text.h"

#include <charconv>
#include <stdexcept>

namespace
{
// Without blanks around it, and without a plus.
std::string_view Number(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r";
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    text = text.substr(0, text.find_last_not_of(blanks) + 1);
    if (text.starts_with('+'))
        text.remove_prefix(1);
    return text;
}
} // namespace

std::string_view CsvRow::Cell(int column) const
{
    std::size_t begin = 0;
    for (int i = 0; i < column; ++i) {
        const std::size_t comma = _line.find(',', begin);
        if (comma == std::string_view::npos)
            throw std::out_of_range("The row has no cell " + std::to_string(column + 1));
        begin = comma + 1;
    }
    return _line.substr(begin, _line.find(',', begin) - begin);
}

std::optional<int> CsvRow::Integer(int column) const
{
    const std::string_view text = Number(Cell(column));
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::optional<float> CsvRow::Decimal(int column) const
{
    return ToDecimal(Number(Cell(column)));
}

void ForEachCsvRow(std::string_view table, const std::function<void(const CsvRow&)>& visit)
{
    constexpr std::size_t longestEmptyLine = 3;
    std::size_t begin = table.find('\n');
    while (begin != std::string_view::npos) {
        ++begin;
        const std::size_t end = table.find('\n', begin);
        const std::string_view line = table.substr(begin, end - begin);
        if (line.size() > longestEmptyLine)
            visit(CsvRow(line));
        begin = end;
    }
}
