#pragma once
#include "arena/teams/TeamColor.h"
#include "engine/draw/TintBlock.h"

#include <map>

// The tints of players and teams, shared by all that wear the same.
class ArenaMaterialBlockDictionary
{
public:
    std::shared_ptr<TintBlock> GetMPB(const TeamColor& player, const TeamColor& team)
    {
        std::shared_ptr<TintBlock>& block = _blocks[{&player, &team}];
        if (!block)
            block = std::make_shared<TintBlock>(player.ColorTexture, team.ColorTexture);
        return block;
    }

private:
    std::map<std::pair<const TeamColor*, const TeamColor*>, std::shared_ptr<TintBlock>> _blocks;
};
