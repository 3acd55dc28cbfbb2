/*
 * Hands out one shared TintBlock for each pair of player and team colours, made on the first
 * request and kept in the map from then on.
 */
#pragma once
#include "base/Log.h"
#include "engine/draw/TintBlock.h"
#include "look/teams/TeamColor.h"

#include <map>

// The tints of owners, shared by all that belongs to one of them: each picture is drawn in their colours once.
class ArenaMaterialBlockDictionary
{
public:
    const std::shared_ptr<TintBlock>& GetMPB(const TeamColor& player, const TeamColor& team)
    {
        const std::shared_ptr<TintBlock>& block = GetMPB(player.ColorTexture, team.ColorTexture);
        // The rim is not part of the key: it is written at each request, and the latest holds for
        // everyone who shares the block.
        block->Rim = player.ColorRim;
        return block;
    }
    const std::shared_ptr<TintBlock>& GetMPB(const TeamColor& owner) { return GetMPB(owner, owner); }
    const std::shared_ptr<TintBlock>& GetMPB(const Color& owner) { return GetMPB(owner, owner); }

private:
    const std::shared_ptr<TintBlock>& GetMPB(const Color& player, const Color& team)
    {
        // A new key starts as a null pointer. Entries are not erased and map nodes don't move, so
        // the returned reference stays valid as long as the dictionary.
        std::shared_ptr<TintBlock>& block =
            _blocks[{player.R, player.G, player.B, player.A, team.R, team.G, team.B, team.A}];
        if (!block) {
            block = std::make_shared<TintBlock>(player, team);
            Log::Detail("Property blocks count: {0}", _blocks.size());
        }
        return block;
    }

    std::map<std::array<float, 8>, std::shared_ptr<TintBlock>> _blocks;
};
