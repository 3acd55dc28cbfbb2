#pragma once
#include "base/Catalogue.h"
#include "data/AssetSource.h"
#include "data/QvDataLibrary.h"

namespace Data
{
// The built content, read straight from its folder: for tools and tests, which have no asset store.
class ContentFolder final : public AssetSource
{
public:
    // Throws std::runtime_error if the folder has no catalogue that reads.
    explicit ContentFolder(std::string folder);
    static ContentFolder FromEnvironment(); // where base/ContentPath.h finds it

    // For `JsonRecords`.
    std::string SchemaFolder() const { return _folder + "/schema"; }

    std::vector<std::string> Locations(const std::string& label) override;
    Task<Bytes> Load(const std::string& address) override;

    // Reads an asset at once; throws if there is none or it can't be read.
    Bytes Read(const std::string& address) const;

private:
    std::string _folder;
    Catalogue _catalogue;
};

// The whole library at once. Throws what a loader's task would fail with.
std::unique_ptr<QvDataLibrary> LoadLibrary(ContentFolder& content);
} // namespace Data
