#pragma once
#include "base/Files.h"
#include "base/Preferences.h"
#include "data/QvDataLibrary.h"
#include "encounters/IBattleExit.h"
#include "engine/loop/Engine.h"
#include "engine/sound/SoundSwitches.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/assets/MenuAssetLibrary.h"
#include "shell/profile/LoggedAnalytics.h"
#include "shell/profile/SessionProfile.h"

// Holds what all scenes share, and leads from one battle into the next.
class Game final : public IBattleExit
{
public:
    explicit Game(Engine& engine, bool isForDevelopers = false);
    ~Game() override { _engine.Scenes.CloseAll(); } // while all that they use is there

    Task<> Start(std::string levelId); // empty: the first one. Throws when there is no such level.

    void LeaveBattle(const GameSummary& summary) override; // a won level leads into the next one
    void RetryBattle() override;

private:
    Task<> PlayLevel(std::string levelId);
    std::string LevelAfter(const std::string& levelId) const; // the last one leads back to the first

    Engine& _engine;
    Data::QvDataLibrary _library;
    GameAssetsScriptable _gameAssets;
    ArenaAssetLibrary _arenaAssets;
    MenuAssetLibrary _menuAssets;
    Preferences _preferences{Files::PlayerFolder() + "/preferences.json"};
    SoundSwitches _soundSwitches{_engine.Mixer, _preferences};
    SessionProfile _profile{_library};
    LoggedAnalytics _analytics;
    std::string _levelId;
    DisposableGroup _ties;
};
