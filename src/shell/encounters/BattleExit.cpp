#include "shell/encounters/BattleExit.h"

#include "encounters/IEncounterAnalytics.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "engine/scene/Scenes.h"
#include "schema/design_generated.h"

void BattleExit::LeaveBattle(const GameSummary& summary)
{
    auto& scenes = _services->Get<ISceneManager>();
    const auto* level = summary.Outcome.LocalPlayerVictorious() ? Arena().Find<const Data::LevelSetupData>() : nullptr;
    if (const auto* island = Arena().Find<const Data::IslandData>())
        scenes.LoadHomeMenu(*island, level ? Data::Text(level->LevelId()) : "").Forget();
    else
        scenes.LoadHomeMenu(MainMenuTab::Cavern).Forget();
}

void BattleExit::RetryBattle()
{
    if (const auto* level = Arena().Find<const Data::LevelSetupData>())
        _services->Get<IEncounterAnalytics>().ReportLevelState(EncounterState::Start, *level);
    _services->Get<ISceneManager>().LoadArena(Arena().Get<ArenaConfig>()).Forget();
}

Container& BattleExit::Arena() const
{
    return _services->Get<Scenes>().Find("SceneArena")->Services();
}
