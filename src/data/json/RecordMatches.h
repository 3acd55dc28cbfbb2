#pragma once
#include "data/Record.h"

#include <map>

namespace Data
{
// Two records that are each fine by themselves, but don't go together.
struct Mismatch {
    std::string Address; // of the asset to mend
    std::string Why;

    auto operator<=>(const Mismatch&) const = default;
};

// Looks at levels with their opponents and maps, and at where zones and islands are entered. `assets` are built records
// and map documents by their addresses, empty if they can't be read; what is missing there is passed over.
std::vector<Mismatch> FindMismatches(const std::map<std::string, Bytes>& assets);
} // namespace Data
