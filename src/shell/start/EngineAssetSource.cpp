#include "shell/start/EngineAssetSource.h"

#include <stdexcept>

std::vector<std::string> EngineAssetSource::Locations(const std::string& label)
{
    std::vector<std::string> addresses;
    for (const Catalogue::Entry& entry : _assets.Contents().Entries())
        if (std::ranges::find(entry.Labels, label) != entry.Labels.end())
            addresses.push_back(entry.Address);
    return addresses;
}

Task<Data::Bytes> EngineAssetSource::Load(const std::string& address)
{
    const std::shared_ptr<const std::string> bytes = co_await _assets.Load<std::string>(address);
    if (!bytes)
        throw std::runtime_error("There is no asset " + address);
    co_return *bytes;
}
