#pragma once
#include "data/Record.h"
#include "schema/types_generated.h"

#include <set>

namespace Data
{
// Something that has to exist for a record to be of use: its picture, its music, another record that it names.
struct NeededAsset {
    std::string Address;
    std::string Instead; // serves as well; none: nothing does
    std::string Where;   // it is named in the record, as in "Units 2 > ResId"; empty: it belongs to the record itself

    auto operator<=>(const NeededAsset&) const = default;
};

struct RecordFindings {
    std::set<NeededAsset> Needs;
    std::vector<std::string> Mistakes; // for the designer, each with file and field
};

// All that a compiled record needs, and all that is wrong with it by itself.
RecordFindings ReadFindings(const std::string& recordType, const Bytes& record, const std::string& file);

std::string AddressOfItem(ItemCategoryType category, const std::string& id);
} // namespace Data
