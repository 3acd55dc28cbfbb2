#pragma once
#include "engine/draw/Picture.h"
#include <unordered_map>

// The colours of a player and a team, which many renderers share. A picture with masks is tinted once for all of them.
class TintBlock
{
public:
    TintBlock(const Color& player, const Color& team) : Player(player), Team(team) {}
    const Color Player; // drawn through the mask _PlayerTintableTex
    const Color Team;   // drawn through the mask _TeamTintableTex

    const PicturePtr& Apply(const PicturePtr& picture);
    const PicturePtr& ApplyWithRim(const PicturePtr& picture); // in Rim, so that its owner is seen in a crowd
    Color Rim = Colors::White;

private:
    std::unordered_map<PicturePtr, PicturePtr> _tinted;
    std::unordered_map<PicturePtr, PicturePtr> _rimmed;
};
