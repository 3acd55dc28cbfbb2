#pragma once
#include "ContentRules.h"
#include "data/json/RecordNeeds.h"

#include <filesystem>
#include <map>

// All assets, as far as they have to go together.
struct AssetsTogether {
    // Where the file of an asset is, or has to be.
    std::string FileOf(const std::string& address) const { return (Sources / Rules.PlaceOf(address)).string(); }

    std::filesystem::path Sources;
    ContentRules Rules;
    Catalogue Listed;
    std::map<std::string, Data::Bytes> RecordsAndMaps;            // by their addresses
    std::vector<std::pair<std::string, Data::NeededAsset>> Needs; // each behind the file that has it
};

// What is wrong between assets that are each fine by themselves: one names another that is not there, belongs to
// nothing, is called like another, or doesn't suit it.
std::vector<std::string> FindMisfits(const AssetsTogether& assets);
