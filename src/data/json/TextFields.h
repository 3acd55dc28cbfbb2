#pragma once
#include <cstddef>
#include <optional>
#include <string_view>

namespace Data
{
// What the text fields of design records say, in whatever record they stand.

// Where the game finds what the field names, as in "SlugAgents/". None: it names nothing, or isn't found by its field
// alone.
std::optional<std::string_view> FolderOfNamed(std::string_view field);
// Nobody has said yet what it names.
bool IsUnknownId(std::string_view field);
// How long a text is that players read. None: they don't read it.
std::optional<std::size_t> MostLettersOf(std::string_view field);
} // namespace Data
