#pragma once
#include "engine/loop/Engine.h"
#include "shell/start/LaunchOptions.h"

// The game as a stack of scenes: the app, the game upon it, and on top the menu or a battle. Each finds the services of
// those below it.
class Game final
{
public:
    explicit Game(Engine& engine, LaunchOptions options = {});
    ~Game();

    Task<> Start(); // ends in the first menu or battle; fails when something is missing, and says what

private:
    Engine& _engine;
    LaunchOptions _options;
};
