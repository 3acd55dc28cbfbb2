/*
 * Registers the scenes by name, each with its builder and, for all but the launch and app scenes,
 * the name of the scene below it. Start then picks which one to load first, and the destructor
 * winds everything up.
 */
#include "shell/Game.h"

#include "editor/EditorScene.h"
#include "shell/developer/LaunchScene.h"
#include "shell/developer/UnitTestScene.h"
#include "shell/scenes/AppScene.h"
#include "shell/scenes/ArenaScene.h"
#include "shell/scenes/GameScene.h"
#include "shell/scenes/MenuScene.h"
#include "shell/scenes/UpdateScene.h"
#include "shell/start/SceneApp.h"

Game::Game(Engine& engine, LaunchOptions options) : _engine(engine), _options(std::move(options))
{
    // The member is bound, not the parameter, which has been moved from by now.
    engine.Services.Bind<LaunchOptions>().Instance(_options);
    engine.Scenes.Register("SceneLaunch", BuildLaunchScene);
    engine.Scenes.Register("SceneApp", BuildAppScene);
    engine.Scenes.Register("SceneAppUnitTest", BuildUnitTestScene, "SceneApp");
    engine.Scenes.Register("SceneGame", BuildGameScene, "SceneApp");
    engine.Scenes.Register("SceneMenu", BuildMenuScene, "SceneGame");
    engine.Scenes.Register("SceneArena", BuildArenaScene, "SceneGame");
    engine.Scenes.Register("SceneEditor", BuildEditorScene, "SceneGame");
    engine.Scenes.Register("SceneUpdate", BuildUpdateScene, "SceneGame");
}

// What still loads and what the scenes hold ends while all that they use is there.
Game::~Game()
{
    _engine.Assets.CancelLoads();
    _engine.Scenes.CloseAll();
}

Task<> Game::Start()
{
    // A developer who asks for neither a level nor the editor gets the launch scene. With a level
    // given, the start goes on to SceneApp as it does for a player.
    if (_options.IsForDevelopers && _options.LevelId.empty() && !_options.OpensEditor)
        co_return co_await _engine.Scenes.LoadAlone("SceneLaunch");
    co_await _engine.Scenes.LoadAlone("SceneApp");
    // The scene can be looked up only after its load has been awaited. The task then lasts until
    // Arrival ends, and a failure of either await is thrown on to whoever waits for Start.
    co_await _engine.Scenes.Find("SceneApp")->Services().Get<SceneApp>().Arrival();
}
