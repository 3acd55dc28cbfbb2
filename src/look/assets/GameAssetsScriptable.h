#pragma once
#include "look/assets/ItemLooks.h"
#include "look/teams/TeamColorScriptable.h"

class Assets;

// What all scenes of the game share.
struct GameAssetsScriptable {
    explicit GameAssetsScriptable(Assets& assets);

    TeamColorScriptable TeamColors;
    ItemAssetsScriptable ItemAssets;
    ItemColorScriptable ItemColors;
    StatIconsScriptable StatIcons;
    PicturePtr CurrencyBasicSprite;   // coins
    PicturePtr CurrencyPremiumSprite; // gems
};
