/*
 * Keeps a list of assets that can be found by address or by label, and reads and writes it as text
 * with one entry to a line. Read passes each line through ReadEntry and then Add, so text and code
 * obey the same rule that an address occurs once. Entries stay in the order in which they were
 * added, and Write and the label searches follow it.
 */
#include "base/Catalogue.h"

#include "base/Log.h"

#include <algorithm>
#include <array>
#include <sstream>

namespace
{
// The index is cast to and from Kind, so the order here must match that of the enumerators.
constexpr std::array<const char*, 5> KindNames = {"text", "bytes", "record", "picture", "sound"};

// "address kind width height file labels…", parted by blanks.
std::optional<Catalogue::Entry> ReadEntry(const std::string& line)
{
    std::istringstream words(line);
    Catalogue::Entry entry;
    std::string kind;
    // Blanks part the words, so neither an address nor a file name may contain one. A missing
    // field or a size that is no number refuses the line.
    if (!(words >> entry.Address >> kind >> entry.Width >> entry.Height >> entry.File))
        return std::nullopt;
    for (std::string label; words >> label;)
        entry.Labels.push_back(label);
    for (std::size_t i = 0; i < KindNames.size(); ++i)
        if (kind == KindNames[i]) {
            entry.Kind = static_cast<Catalogue::Kind>(i);
            return entry;
        }
    return std::nullopt;
}
} // namespace

std::optional<Catalogue> Catalogue::Read(std::string_view text)
{
    Catalogue catalogue;
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);) {
        std::optional<Entry> entry = ReadEntry(line);
        // One bad line refuses the whole catalogue. An empty line counts as bad too, but the line
        // break that Write puts at the end does not start another.
        if (!entry || !catalogue.Add(std::move(*entry))) {
            Log::Error("The catalogue has a bad or repeated line: " + line);
            return std::nullopt;
        }
    }
    return catalogue;
}

std::string Catalogue::Write() const
{
    std::ostringstream text;
    for (const Entry& entry : _entries) {
        text << entry.Address << ' ' << KindNames[static_cast<std::size_t>(entry.Kind)] << ' ' << entry.Width << ' '
             << entry.Height << ' ' << entry.File;
        for (const std::string& label : entry.Labels)
            text << ' ' << label;
        text << '\n';
    }
    return text.str();
}

bool Catalogue::Add(Entry entry)
{
    // The index is taken before the entry is pushed, so the third entry gets 2. A repeated address
    // changes nothing and returns false.
    if (!_places.try_emplace(entry.Address, _entries.size()).second)
        return false;
    _entries.push_back(std::move(entry));
    return true;
}

const Catalogue::Entry* Catalogue::Find(std::string_view address) const
{
    const auto place = _places.find(address);
    // Treat the pointer as good only until the next Add, which may move the entries. The map holds
    // indices, which stay right.
    return place == _places.end() ? nullptr : &_entries[place->second];
}

std::vector<const Catalogue::Entry*> Catalogue::Labelled(std::string_view label) const
{
    std::vector<const Entry*> found;
    for (const Entry& entry : _entries)
        if (std::find(entry.Labels.begin(), entry.Labels.end(), label) != entry.Labels.end())
            found.push_back(&entry);
    return found;
}

std::vector<const Catalogue::Entry*> Catalogue::Labelled(std::string_view label, Kind kind) const
{
    std::vector<const Entry*> found = Labelled(label);
    std::erase_if(found, [kind](const Entry* entry) { return entry->Kind != kind; });
    return found;
}
