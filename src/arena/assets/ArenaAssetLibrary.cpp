#include "arena/assets/ArenaAssetLibrary.h"

#include "base/Log.h"
#include "data/QvDataLibrary.h"
#include "data/loading/LoadingProgressTracker.h"
#include "engine/assets/Assets.h"
#include "engine/container/Templates.h"

std::string AssetName(std::string_view address)
{
    const std::string_view last = address.substr(address.rfind('/') + 1);
    const std::size_t dot = last.rfind('.');
    return std::string(dot == std::string_view::npos || dot == 0 ? last : last.substr(0, dot));
}

Task<> ArenaAssetLibrary::LoadAll(const Data::QvDataLibrary& records, LoadingProgressTracker* progress)
{
    std::vector<Task<>> loads;
    for (const auto& slug : records.SlugAgents.AllDataValues()) {
        const std::string id = Data::Text(slug->ResId());
        loads.push_back(LoadPicture("SlugIcons/" + id, id, SlugIcons, "Failed to load icon: "));
        loads.push_back(LoadPicture("Pictures/slug_towers/" + id, id, SlugTowers, "Failed to load tower: "));
    }
    for (const auto& worker : records.WorkerAgents.AllDataValues()) {
        const std::string id = Data::Text(worker->ResId());
        loads.push_back(LoadPicture("WorkerIcons/" + id, id, WorkerIcons, "Failed to load icon: "));
    }
    for (const std::string& id : records.DefenseTowers.AllKeys())
        loads.push_back(LoadPicture("DefenseTowers/Icon/" + id, id, DefenseTowerIcons, "Failed to load icon: "));
    LoadPictures("Icons/Abilities", GorvaldAbilityIcons, loads);
    LoadPictures("Icons/Buildings", BuildingIcons, loads);
    LoadPictures("Icons/Gorvalds", GorvaldIcons, loads);

    TakeTemplates("Assets/AreaEffects", AreaEffects);
    TakeTemplates("Prefabs/Projectiles", ProjectileEffects);
    TakeTemplates("Prefabs/GorvaldAbilities", GorvaldAbilityEffects);
    TakeTemplates("Prefabs/SlugEffects", SlugEffects);
    TakeTemplates("ArenaEnvironments", ArenaEnvironments);

    if (progress)
        progress->AddTasks("arena_assets", loads);
    return All(std::move(loads));
}

Task<> ArenaAssetLibrary::LoadPicture(std::string address, std::string id, AssetTable<PicturePtr>& into,
                                      std::string missing)
{
    if (PicturePtr picture = co_await _assets.Load<Picture>(address))
        into.Set(id, picture);
    else
        Log::Warning(missing + id);
}

void ArenaAssetLibrary::LoadPictures(const std::string& label, AssetTable<PicturePtr>& into,
                                     std::vector<Task<>>& loads)
{
    for (const Catalogue::Entry* entry : _assets.Locations(label, Catalogue::Kind::Picture))
        loads.push_back(LoadPicture(entry->Address, AssetName(entry->Address), into, "Failed to load icon: "));
}

void ArenaAssetLibrary::TakeTemplates(const std::string& label, AssetTable<Template>& into) const
{
    for (const std::string& address : _templates.Labelled(label))
        into.Set(AssetName(address), *_templates.Find(address));
}
