#include "shell/Game.h"

#include "base/Text.h"
#include "data/FBDataLoader.h"
#include "shell/EngineAssetSource.h"
#include "shell/arena/ArenaScene.h"
#include "shell/arena/LevelBattle.h"

#include <algorithm>
#include <stdexcept>

Game::Game(Engine& engine) : _engine(engine), _gameAssets(engine.Assets), _arenaAssets(engine.Assets)
{
    engine.Services.Bind<Data::QvDataLibrary>().Instance(_library);
    engine.Services.Bind<GameAssetsScriptable>().Instance(_gameAssets);
    engine.Services.Bind<ArenaAssetLibrary>().Instance(_arenaAssets);
    engine.Services.Bind<Preferences>().Instance(_preferences);
    engine.Streams.Ended.Subscribe([this] { _preferences.Save(); }).AddTo(_ties); // if something changed
    engine.Services.Bind<Game, IBattleExit>().Instance(*this);
    engine.Scenes.Register("SceneArena", BuildArenaScene);
}

Task<> Game::Start(std::string levelId)
{
    EngineAssetSource files(_engine.Assets);
    co_await Data::FBDataLoader(files).LoadAll(_library);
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
    battle.Setup.MapData = LoadBattleMap(_engine.Assets, battle.Setup.MapId);
    co_await _engine.Scenes.LoadAlone("SceneArena", [battle, level](Container& arena) {
        arena.Bind<ArenaConfig>().Value(battle);
        arena.Bind<Data::Record<Data::LevelSetupData>>().Value(level);
        arena.Bind<const Data::LevelSetupData>().Instance(*level);
    });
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
