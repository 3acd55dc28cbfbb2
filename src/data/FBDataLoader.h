#pragma once
#include "data/AssetSource.h"
#include "data/QvDataLibrary.h"

class LoadingProgressTracker;

namespace Data
{
// Reads all design records and item tables into the library, when the game starts.
class FBDataLoader
{
public:
    explicit FBDataLoader(AssetSource& assets) : _assets(assets) {}

    bool Verbose = false; // tells in the log what is being loaded

    // Fails with the first file that can't be read or isn't a sound record, by its address. The tasks are shown in the
    // tracker's group "data". The loader may go at once; the others must last until the task has ended.
    Task<> LoadAll(QvDataLibrary& library, LoadingProgressTracker* progress = nullptr) const;
    // A single file from the folder "Data". None, and a warning in the log, if it can't be read.
    Task<std::optional<Bytes>> TryLoadByteBuffer(std::string path) const;

private:
    AssetSource& _assets;
};
} // namespace Data
