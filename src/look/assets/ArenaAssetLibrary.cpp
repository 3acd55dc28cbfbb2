/*
 * Ties the records of a battle to the folders of their pictures and starts loads for slugs,
 * workers, defence towers, gorvalds and abilities. The tables share one Assets and one set of
 * tints, held by reference, so the library must outlive the loads it has started. LoadAll gathers
 * one load per id and table, and hands them back as a single task.
 */
#include "look/assets/ArenaAssetLibrary.h"

#include "data/QvDataLibrary.h"
#include "data/loading/LoadingProgressTracker.h"
#include "schema/types_generated.h"

ArenaAssetLibrary::ArenaAssetLibrary(Assets& assets)
    : SlugIcons(assets, Tints, "SlugIcons/"),
      SlugTowers(assets, Tints, "Pictures/slug_towers/", "tower"),
      WorkerIcons(assets, Tints, "WorkerIcons/"),
      DefenseTowerIcons(assets, Tints, "DefenseTowers/Icon/"),
      GorvaldIcons(assets, Tints, "Icons/Gorvalds/", "gorvald"),
      GorvaldAbilityIcons(assets, Tints, "Icons/Abilities/"),
      StatusIcons(assets, Tints, "Pictures/status/"),
      AreaGrounds(assets, Tints, "Pictures/areas/"),
      Projectiles(assets, Tints, "Pictures/projectiles/"),
      Sites(assets, Tints, "Pictures/buildings/"),
      ArenaEnvironments(assets)
{
}

// A category without a case of its own gets the slug icons, so a new kind of item needs a case
// here.
const PictureTable& ArenaAssetLibrary::IconsOf(Data::ItemCategoryType category) const
{
    switch (category) {
    case Data::ItemCategoryType::Gorvald:
        return GorvaldIcons;
    case Data::ItemCategoryType::GorvaldAbility:
        return GorvaldAbilityIcons;
    case Data::ItemCategoryType::Building:
        return BuildingIcons;
    default:
        return SlugIcons;
    }
}

Task<> ArenaAssetLibrary::LoadAll(const Data::QvDataLibrary& records, LoadingProgressTracker* progress) const
{
    std::vector<Task<>> loads;
    const auto load = [&loads](const auto& group, const PictureTable& table) {
        for (const std::string& id : group.AllKeys())
            loads.push_back(table.Load(id));
    };
    load(records.SlugAgents, SlugIcons);
    // The slugs are walked twice because their towers are filed under the same ids in another
    // folder.
    load(records.SlugAgents, SlugTowers);
    load(records.WorkerAgents, WorkerIcons);
    load(records.DefenseTowers, DefenseTowerIcons);
    load(records.Gorvalds, GorvaldIcons);
    load(records.GorvaldAbilities, GorvaldAbilityIcons);
    // The tracker must see the loads before they are moved into All.
    if (progress)
        progress->AddTasks("arena_assets", loads);
    return All(std::move(loads));
}
