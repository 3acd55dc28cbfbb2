#pragma once
#include "data/DesignRecords.h"
#include "items/loadouts/PlayerItemLoadout.h"

// A loadout as a design record describes it, for a player of this level. What the recipe leaves open is rolled.
PlayerItemLoadout LoadoutFromRecipe(const Data::LoadoutRecipeData& recipe, int playerLevel,
                                    const Data::QvDataLibrary& library);
