#include "shell/encounters/BattleExit.h"

#include "encounters/IEncounterAnalytics.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "engine/scene/Scenes.h"
#include "schema/design_generated.h"

void BattleExit::Inject(Container& services)
{
    _scenes = &services.Get<ISceneManager>();
    _analytics = &services.Get<IEncounterAnalytics>();
    _openScenes = &services.Get<Scenes>();
}

void BattleExit::LeaveBattle(const GameSummary& summary)
{
    const auto* level = summary.Outcome.LocalPlayerVictorious() ? Arena().Find<const Data::LevelSetupData>() : nullptr;
    if (const auto* island = Arena().Find<const Data::IslandData>())
        _scenes->LoadHomeMenu(*island, level ? Data::Text(level->LevelId()) : "").Forget();
    else
        _scenes->LoadHomeMenu(MainMenuTab::Cavern).Forget();
}

void BattleExit::RetryBattle()
{
    if (const auto* level = Arena().Find<const Data::LevelSetupData>())
        _analytics->ReportLevelState(EncounterState::Start, *level);
    _scenes->LoadArena(Arena().Get<ArenaConfig>()).Forget();
}

Container& BattleExit::Arena() const
{
    return _openScenes->Find("SceneArena")->Services();
}
