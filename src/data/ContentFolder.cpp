#include "data/ContentFolder.h"

#include "base/ContentPath.h"
#include "base/Files.h"
#include "data/FBDataLoader.h"

namespace Data
{
namespace
{
Bytes ReadBytes(const std::string& path)
{
    auto bytes = Files::Read(path);
    if (!bytes)
        throw std::runtime_error(path + ": can't be read");
    return std::move(*bytes);
}
} // namespace

ContentFolder::ContentFolder(std::string folder) : _folder(std::move(folder))
{
    const std::string path = _folder + "/" + Catalogue::FileName;
    std::optional<Catalogue> catalogue = Catalogue::Read(ReadBytes(path));
    if (!catalogue)
        throw std::runtime_error(path + ": not a catalogue");
    _catalogue = std::move(*catalogue);
}

ContentFolder ContentFolder::FromEnvironment()
{
    return ContentFolder(ContentPath());
}

std::vector<std::string> ContentFolder::Locations(const std::string& label)
{
    std::vector<std::string> addresses;
    for (const Catalogue::Entry* entry : _catalogue.Labelled(label))
        addresses.push_back(entry->Address);
    return addresses;
}

Task<Bytes> ContentFolder::Load(const std::string& address)
{
    co_return Read(address);
}

Bytes ContentFolder::Read(const std::string& address) const
{
    const Catalogue::Entry* entry = _catalogue.Find(address);
    if (!entry)
        throw std::runtime_error("There is no asset at " + address);
    return ReadBytes(_folder + "/" + entry->File);
}

std::unique_ptr<QvDataLibrary> LoadLibrary(ContentFolder& content)
{
    auto library = std::make_unique<QvDataLibrary>();
    FBDataLoader(content).LoadAll(*library).ThrowUnlessCompleted();
    return library;
}
} // namespace Data
