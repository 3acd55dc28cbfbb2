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

// A text that players read.
struct Caption {
    std::string_view Field;
    std::size_t MostLetters; // that fit on a phone
    bool CanBeMissing = false;
};
const Caption* FindCaption(std::string_view field); // none: players don't read it
} // namespace Data
