#pragma once
#include "look/assets/ArenaEnvironments.h"
#include "look/assets/PictureTable.h"
#include "look/teams/ArenaMaterialBlockDictionary.h"

class LoadingProgressTracker;
namespace Data
{
struct QvDataLibrary;
enum class ItemCategoryType : std::uint8_t;
} // namespace Data

// How the records of a battle look, in fields, menus and cards alike:
//     library.SlugIcons.TryGet("slug_dotling")
//     library.SlugIcons.TryGet("slug_dotling", team.ColorTexture)
class ArenaAssetLibrary
{
public:
    explicit ArenaAssetLibrary(Assets& assets);

    mutable ArenaMaterialBlockDictionary Tints; // of all that belongs to somebody

    const PictureTable SlugIcons;  // also "ID_back" and "ID_attack"
    const PictureTable SlugTowers; // by the id of the slug
    const PictureTable WorkerIcons;
    const PictureTable DefenseTowerIcons;
    const PictureTable& BuildingIcons = DefenseTowerIcons; // of all that a loadout can build
    const PictureTable GorvaldIcons;                       // also "ID_cast"
    const PictureTable GorvaldAbilityIcons;
    const PictureTable StatusIcons;
    const PictureTable AreaGrounds;
    const PictureTable Projectiles;
    const PictureTable Sites; // "nexus", "extractor", "geyser", …

    const PictureTable& IconsOf(Data::ItemCategoryType category) const; // by the item's ResId

    const ::ArenaEnvironments ArenaEnvironments;

    // Reads the pictures of everything that can be built, trained or used, so that none has to wait for one. What a
    // record lacks is named in the log; the battle goes on without it. The loads are the tracker's "arena_assets".
    Task<> LoadAll(const Data::QvDataLibrary& records, LoadingProgressTracker* progress = nullptr) const;
};
