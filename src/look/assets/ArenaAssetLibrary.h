#pragma once
#include "look/assets/PictureTable.h"

class LoadingProgressTracker;
namespace Data
{
struct QvDataLibrary;
}

// How the records of a battle look: `library.SlugIcons.TryGet("slug_dotling")`.
class ArenaAssetLibrary
{
public:
    explicit ArenaAssetLibrary(Assets& assets);

    const PictureTable SlugIcons;  // also "ID_back" and "ID_attack"
    const PictureTable SlugTowers; // by the id of the slug
    const PictureTable WorkerIcons;
    const PictureTable DefenseTowerIcons;
    const PictureTable GorvaldIcons; // also "ID_cast"
    const PictureTable GorvaldAbilityIcons;
    const PictureTable StatusIcons;
    const PictureTable AreaEffects;
    const PictureTable Projectiles;

    // Reads the pictures of everything that can be built, trained or used, so that none has to wait for one. What a
    // record lacks is named in the log; the battle goes on without it. The loads are the tracker's "arena_assets".
    Task<> LoadAll(const Data::QvDataLibrary& records, LoadingProgressTracker* progress = nullptr) const;
};
