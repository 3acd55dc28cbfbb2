#pragma once
#include "encounters/IBattleExit.h"
#include "engine/container/Injectable.h"

class IEncounterAnalytics;
class ISceneManager;
class Scenes;

// Leads from the end of a battle home, to the island where it was, or into the same battle again.
class BattleExit final : public Injectable, public IBattleExit
{
public:
    void Inject(Container& services) override;
    void LeaveBattle(const GameSummary& summary) override;
    void RetryBattle() override;

private:
    Container& Arena() const;

    ISceneManager* _scenes = nullptr;
    IEncounterAnalytics* _analytics = nullptr;
    Scenes* _openScenes = nullptr;
};
