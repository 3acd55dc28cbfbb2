#include "arena/assets/LoadArenaAssets.h"

#include "base/Log.h"
#include "data/QvDataLibrary.h"
#include "data/loading/LoadingProgressTracker.h"
#include "engine/assets/Assets.h"

static Task<> LoadPicture(Assets& assets, std::string folder, std::string id)
{
    if (!co_await assets.Load<Picture>(folder + id))
        Log::Warning("Failed to load picture: " + folder + id);
}

Task<> LoadArenaAssets(const Data::QvDataLibrary& records, Assets& assets, LoadingProgressTracker* progress)
{
    std::vector<Task<>> loads;
    for (const std::string& slug : records.SlugAgents.AllKeys())
        for (const char* folder : {"SlugIcons/", "Pictures/slug_towers/"})
            loads.push_back(LoadPicture(assets, folder, slug));
    for (const std::string& worker : records.WorkerAgents.AllKeys())
        loads.push_back(LoadPicture(assets, "WorkerIcons/", worker));
    for (const std::string& tower : records.DefenseTowers.AllKeys())
        loads.push_back(LoadPicture(assets, "DefenseTowers/Icon/", tower));
    for (const std::string& gorvald : records.Gorvalds.AllKeys())
        loads.push_back(LoadPicture(assets, "Icons/Gorvalds/", gorvald));
    for (const std::string& ability : records.GorvaldAbilities.AllKeys())
        loads.push_back(LoadPicture(assets, "Icons/Abilities/", ability));
    if (progress)
        progress->AddTasks("arena_assets", loads);
    return All(std::move(loads));
}
