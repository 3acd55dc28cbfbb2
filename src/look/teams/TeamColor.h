#pragma once
#include "engine/draw/Picture.h"

// What tells a team or a player from the others: colours, and for those who can't tell colours apart, shapes.
struct TeamColor {
    Color ColorTextMain;
    Color ColorChromeStrong; // bars, rings and frames
    Color ColorTexture;      // what belongs to the owner is tinted with it
    Color ColorRim;          // around slugs: light at home, dark away, so that shades of grey tell it too
    PicturePtr SpriteGorvaldSlotIcon;
    PicturePtr SpriteEnergyLarge; // these two are still the same for all
    PicturePtr SpriteHealthBar;
    PicturePtr SpriteRing;  // around units, in the team's shape
    PicturePtr SpritePatch; // below slugs, the same; friends stand on light ones, enemies on dark ones
    Color ColorPatch;
    Color ColorPatchEdge;
};
