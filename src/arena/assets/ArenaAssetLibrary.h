#pragma once
#include "arena/assets/AssetTable.h"
#include "engine/container/Template.h"
#include "engine/draw/Picture.h"
#include "reactive/Task.h"

class Assets;
class LoadingProgressTracker;
class Templates;
namespace Data
{
struct QvDataLibrary;
}

// What battles show, loaded once when the game starts. A record whose picture is missing is named in the log and has no
// entry; what is made from it then has no view.
class ArenaAssetLibrary
{
public:
    ArenaAssetLibrary(Assets& assets, const Templates& templates) : _assets(assets), _templates(templates) {}

    Task<> LoadAll(const Data::QvDataLibrary& records, LoadingProgressTracker* progress = nullptr);

    // Pictures by the record's resource id.
    AssetTable<PicturePtr> SlugIcons; // also how the slug looks in battle
    AssetTable<PicturePtr> SlugTowers;
    AssetTable<PicturePtr> WorkerIcons;
    AssetTable<PicturePtr> DefenseTowerIcons;
    AssetTable<PicturePtr> GorvaldIcons;
    AssetTable<PicturePtr> GorvaldAbilityIcons;
    AssetTable<PicturePtr> BuildingIcons;

    // Templates by the last part of their address.
    AssetTable<Template> AreaEffects;
    AssetTable<Template> ProjectileEffects;
    AssetTable<Template> GorvaldAbilityEffects;
    AssetTable<Template> SlugEffects;
    AssetTable<Template> ArenaEnvironments; // by the environment ids of levels

private:
    Task<> LoadPicture(std::string address, std::string id, AssetTable<PicturePtr>& into, std::string missing);
    void LoadPictures(const std::string& label, AssetTable<PicturePtr>& into, std::vector<Task<>>& loads);
    void TakeTemplates(const std::string& label, AssetTable<Template>& into) const;

    Assets& _assets;
    const Templates& _templates;
};

// The last part of an address without its extension: what labelled assets are called.
std::string AssetName(std::string_view address);
