#pragma once
#include "look/assets/PictureTable.h"
#include "look/teams/ArenaMaterialBlockDictionary.h"

class LoadingProgressTracker;

// The pictures of menus that belong to records.
class MenuAssetLibrary
{
public:
    explicit MenuAssetLibrary(Assets& assets) : PostcardImages(assets, _tints, "Postcards/"), _assets(assets) {}

    const PictureTable PostcardImages; // of islands

    Task<> LoadAll(LoadingProgressTracker* progress = nullptr) const; // ahead of time, as the tracker's "menu_assets"

private:
    Assets& _assets;
    ArenaMaterialBlockDictionary _tints;
};
