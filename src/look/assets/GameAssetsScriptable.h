#pragma once
#include "look/teams/TeamColorScriptable.h"

class Assets;

// What all scenes of the game share.
struct GameAssetsScriptable {
    explicit GameAssetsScriptable(Assets& assets);

    TeamColorScriptable TeamColors;
};
