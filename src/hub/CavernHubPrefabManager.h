#pragma once
#include "data/Record.h"
#include "engine/container/Injectable.h"
#include "reactive/Task.h"

#include <functional>

namespace Data
{
struct PlaceData;
}

// Reads what the hub of a realm looks like: the file with the realm's id in content/records/Places.
class CavernHubPrefabManager final : public Injectable
{
public:
    using Hub = Data::Record<Data::PlaceData>;

    std::function<Task<std::string>(std::string address)> LoadFile; // from the game's content, unless set before

    Task<Hub> LoadCavern(std::string realmId); // none, and an error in the log, when it can't be read

    void Inject(Container& services) override;

private:
    std::string _loadedHubId;
    Hub _loadedHub;
};
