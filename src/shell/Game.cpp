#include "shell/Game.h"

#include "base/Text.h"
#include "data/FBDataLoader.h"
#include "encounters/LevelBattle.h"
#include "hud/ending/ArenaUIWorldZoneEncounterCompletionHandler.h"
#include "schema/design_generated.h"
#include "shell/EngineAssetSource.h"
#include "shell/arena/ArenaScene.h"

#include <algorithm>
#include <stdexcept>

namespace
{
Data::Record<Data::IslandData> FindIsland(const std::string& levelId, const Data::QvDataLibrary& library)
{
    for (const auto& [id, island] : library.Islands.AllPairs())
        for (const auto* islandLevel : Data::Each(island->LevelIds()))
            if (islandLevel->str() == levelId)
                return island;
    return nullptr;
}
} // namespace

Game::Game(Engine& engine, bool isForDevelopers)
    : _engine(engine), _gameAssets(engine.Assets), _arenaAssets(engine.Assets), _menuAssets(engine.Assets)
{
    Container& services = engine.Services;
    services.Bind<bool>("developer").Value(isForDevelopers);
    services.Bind<Data::QvDataLibrary>().Instance(_library);
    services.Bind<GameAssetsScriptable>().Instance(_gameAssets);
    services.Bind<ArenaAssetLibrary>().Instance(_arenaAssets);
    services.Bind<MenuAssetLibrary>().Instance(_menuAssets);
    services.Bind<Preferences>().Instance(_preferences);
    services.Bind<SoundSwitches>().Instance(_soundSwitches);
    services.Bind<SessionProfile, IEncounterProfile>().Instance(_profile);
    services.Bind<LoggedAnalytics, IEncounterAnalytics>().Instance(_analytics);
    services.Bind<Game, IBattleExit>().Instance(*this);
    engine.Streams.Ended.Subscribe([this] { _preferences.Save(); }).AddTo(_ties); // if something changed
    engine.Scenes.Register("SceneArena", BuildArenaScene);
}

Task<> Game::Start(std::string levelId)
{
    EngineAssetSource files(_engine.Assets);
    co_await Data::FBDataLoader(files).LoadAll(_library);
    co_await _menuAssets.LoadAll();
    co_await _arenaAssets.LoadAll(_library);
    co_await PlayLevel(levelId.empty() ? LevelAfter({}) : std::move(levelId));
}

Task<> Game::PlayLevel(std::string levelId)
{
    const Data::Record<Data::LevelSetupData> level = _library.Levels.TryGet(levelId);
    if (!level)
        throw std::runtime_error(Format("There is no level '{0}'", levelId));
    _levelId = levelId;
    ArenaConfig battle = MakeLevelBattle(*level, _library, _gameAssets.TeamColors);
    battle.CompletionHandlerTemplate = ArenaWorldZoneCompletionHandlerTemplate();
    battle.Setup.MapData = LoadBattleMap(_engine.Assets, battle.Setup.MapId);
    co_await _engine.Scenes.LoadAlone("SceneArena", [&](Container& arena) {
        arena.Bind<ArenaConfig>().Value(battle);
        arena.Bind<const Data::LevelSetupData>().Instance(*level);
        if (const auto island = FindIsland(levelId, _library))
            arena.Bind<const Data::IslandData>().Instance(*island);
    });
    _analytics.ReportLevelState(EncounterState::Start, *level);
}

void Game::LeaveBattle(const GameSummary& summary)
{
    PlayLevel(summary.Outcome.LocalPlayerVictorious() ? LevelAfter(_levelId) : _levelId).Forget();
}

void Game::RetryBattle()
{
    PlayLevel(_levelId).Forget();
}

std::string Game::LevelAfter(const std::string& levelId) const
{
    const auto levels = _library.Levels.AllKeys();
    const auto found = std::ranges::find(levels, levelId);
    if (found == levels.end() || std::next(found) == levels.end())
        return levels.front();
    return *std::next(found);
}
