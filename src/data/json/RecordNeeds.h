#pragma once
#include "data/Record.h"
#include "schema/types_generated.h"

#include <set>

namespace Data
{
// Something that has to exist for a file to be of use: its picture, its music, a record that it names.
struct NeededAsset {
    std::string Address;
    std::string Instead; // serves as well; none: nothing does
    std::string Where;   // it is named in the file, as in "Units 2 > ResId"; empty: it belongs to the file itself

    auto operator<=>(const NeededAsset&) const = default;
};

// What is found in a record or a text by itself.
struct FileFindings {
    std::set<NeededAsset> Needs;
    std::vector<std::string> Mistakes; // for the designer, each with file and field
};

// All that a compiled record needs, and all that is wrong with it by itself.
FileFindings ReadFindings(const std::string& recordType, const Bytes& record, const std::string& file);

std::string AddressOfItem(ItemCategoryType category, const std::string& id);
} // namespace Data
