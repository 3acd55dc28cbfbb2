#include "shell/encounters/BattleExit.h"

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
    _services->Get<ISceneManager>().LoadArena(Arena().Get<ArenaConfig>()).Forget();
}

Container& BattleExit::Arena() const
{
    return _services->Get<Scenes>().Find("SceneArena")->Services();
}
