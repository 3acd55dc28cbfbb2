#pragma once
#include "items/rewards/GameSummary.h"

// Where a battle leads when the player is done with it.
class IBattleExit
{
public:
    virtual ~IBattleExit() = default;
    virtual void LeaveBattle(const GameSummary& summary) = 0;
    virtual void RetryBattle() = 0; // the same one again
};
