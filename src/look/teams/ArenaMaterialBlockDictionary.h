#pragma once
#include "engine/draw/TintBlock.h"
#include "look/teams/TeamColor.h"

#include <map>

// The tints of players and teams, shared by all that belongs to one of them.
class ArenaMaterialBlockDictionary
{
public:
    std::shared_ptr<TintBlock> GetMPB(const TeamColor& owner)
    {
        std::shared_ptr<TintBlock>& block = _blocks[&owner];
        if (!block)
            block = std::make_shared<TintBlock>(owner.ColorTexture, owner.ColorTexture);
        return block;
    }

private:
    std::map<const TeamColor*, std::shared_ptr<TintBlock>> _blocks;
};
