#pragma once
#include "engine/draw/TintBlock.h"
#include "look/teams/TeamColor.h"

#include <map>

// The tints of owners, shared by all that belongs to one of them: each picture is drawn in their colour once.
class ArenaMaterialBlockDictionary
{
public:
    const std::shared_ptr<TintBlock>& GetMPB(const TeamColor& owner)
    {
        const std::shared_ptr<TintBlock>& block = GetMPB(owner.ColorTexture);
        block->Rim = owner.ColorRim;
        return block;
    }
    const std::shared_ptr<TintBlock>& GetMPB(const Color& owner)
    {
        std::shared_ptr<TintBlock>& block = _blocks[{owner.R, owner.G, owner.B, owner.A}];
        if (!block)
            block = std::make_shared<TintBlock>(owner, owner);
        return block;
    }

private:
    std::map<std::array<float, 4>, std::shared_ptr<TintBlock>> _blocks;
};
