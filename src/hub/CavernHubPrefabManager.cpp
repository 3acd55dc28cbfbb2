#include "hub/CavernHubPrefabManager.h"

#include "base/Log.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "schema/places_generated.h"

namespace
{
// It is small, and the player is waiting to see it: at once.
Task<std::string> LoadFrom(Assets& assets, std::string address)
{
    const auto file = assets.Get<std::string>(address);
    if (!file)
        throw std::runtime_error("There is no " + address);
    co_return *file;
}
} // namespace

void CavernHubPrefabManager::Inject(Container& services)
{
    if (!LoadFile)
        LoadFile = [&assets = services.Get<Assets>()](std::string address) {
            return LoadFrom(assets, std::move(address));
        };
}

Task<CavernHubPrefabManager::Hub> CavernHubPrefabManager::LoadCavern(std::string realmId)
{
    if (realmId == _loadedHubId)
        co_return _loadedHub;
    const std::string address = "CavernHubs/" + realmId;
    try {
        Hub hub = Data::Load<Data::PlaceData>(co_await LoadFile(address), address);
        _loadedHubId = realmId;
        _loadedHub = hub;
        co_return hub;
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& error) {
        Log::Error("Failed to load cavern hub for id: " + realmId);
        Log::Error(error.what());
        co_return nullptr;
    }
}
