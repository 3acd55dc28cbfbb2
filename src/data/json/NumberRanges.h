#pragma once
#include <string_view>

namespace Data
{
// What a number of a design record can be. Battles compute with 16 bits before the point: larger products run over.
struct NumberRange {
    double Least;
    double Most;

    bool Contains(double number) const { return number >= Least && number <= Most; } // and so no "nan"
};

// `holder` is the field whose table or list the number stands in; empty for one of the record itself.
NumberRange RangeOf(std::string_view holder, std::string_view field);
} // namespace Data
