#pragma once
#include "encounters/IBattleExit.h"
#include "engine/container/Injectable.h"

// Leads from the end of a battle home, to the island where it was, or into the same battle again.
class BattleExit final : public Injectable, public IBattleExit
{
public:
    void Inject(Container& services) override { _services = &services; }
    void LeaveBattle(const GameSummary& summary) override;
    void RetryBattle() override;

private:
    Container& Arena() const;

    Container* _services = nullptr;
};
