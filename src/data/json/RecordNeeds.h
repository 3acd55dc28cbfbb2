#pragma once
#include "data/Record.h"

#include <set>

namespace Data
{
// Something that has to exist for a record to be of use: its picture, its music, another record that it names.
struct NeededAsset {
    std::string Address;
    std::string Instead; // serves as well; none: nothing does

    auto operator<=>(const NeededAsset&) const = default;
};

// All that a compiled record needs. Throws BadRecord when it contradicts itself, or is not called like its file.
std::set<NeededAsset> FindNeededAssets(const std::string& recordType, const Bytes& record, const std::string& file);
} // namespace Data
