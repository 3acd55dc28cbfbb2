#include "look/assets/ArenaAssetLibrary.h"

#include "data/QvDataLibrary.h"
#include "data/loading/LoadingProgressTracker.h"

ArenaAssetLibrary::ArenaAssetLibrary(Assets& assets)
    : SlugIcons(assets, "SlugIcons/"),
      SlugTowers(assets, "Pictures/slug_towers/"),
      WorkerIcons(assets, "WorkerIcons/"),
      DefenseTowerIcons(assets, "DefenseTowers/Icon/"),
      GorvaldIcons(assets, "Icons/Gorvalds/"),
      GorvaldAbilityIcons(assets, "Icons/Abilities/"),
      StatusIcons(assets, "Pictures/status/"),
      AreaEffects(assets, "Pictures/areas/"),
      Projectiles(assets, "Pictures/projectiles/")
{
}

Task<> ArenaAssetLibrary::LoadAll(const Data::QvDataLibrary& records, LoadingProgressTracker* progress) const
{
    std::vector<Task<>> loads;
    const auto load = [&loads](const auto& group, const PictureTable& table) {
        for (const std::string& id : group.AllKeys())
            loads.push_back(table.Load(id));
    };
    load(records.SlugAgents, SlugIcons);
    load(records.SlugAgents, SlugTowers);
    load(records.WorkerAgents, WorkerIcons);
    load(records.DefenseTowers, DefenseTowerIcons);
    load(records.Gorvalds, GorvaldIcons);
    load(records.GorvaldAbilities, GorvaldAbilityIcons);
    if (progress)
        progress->AddTasks("arena_assets", loads);
    return All(std::move(loads));
}
