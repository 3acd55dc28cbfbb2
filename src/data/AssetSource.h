#pragma once
#include "data/Record.h"
#include "reactive/Task.h"

namespace Data
{
// Where the data loader gets its files: the game's asset store, or a plain folder.
class AssetSource
{
public:
    virtual ~AssetSource() = default;

    // The addresses of all assets that carry the label, in catalogue order; none for an unknown label.
    virtual std::vector<std::string> Locations(const std::string& label) = 0;
    // Fails if there is no such asset or it can't be read.
    virtual Task<Bytes> Load(const std::string& address) = 0;
};
} // namespace Data
