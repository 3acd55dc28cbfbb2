// The game. `game --help` tells what it understands.
#include "base/Files.h"
#include "base/Log.h"
#include "shell/Game.h"
#include "shell/GameOptions.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <cstdio>
#include <exception>

namespace
{
void TakeScreenshot(Engine& engine, const GameOptions& options)
{
    engine.DrawsFrames = false;
    while (engine.Clock.Time() < options.ScreenshotAtSeconds)
        engine.Step();
    engine.DrawsFrames = true;
    engine.Step();
    engine.Graphics.Save(options.Screenshot);
}

// A phone has a folder for each of its apps.
void FindPlayerFolder()
{
    if (Files::IsPlayerFolderKnown())
        return;
    if (char* own = SDL_GetPrefPath("", "gorvald")) {
        Files::SetPlayerFolder(own);
        SDL_free(own);
    }
}
} // namespace

int main(int count, char** arguments)
{
    try {
        const GameOptions options = ReadGameOptions({arguments + 1, arguments + count});
        if (options.ShowsHelp) {
            std::puts(GameOptions::Help);
            return 0;
        }
        Log::ShowOnConsole(options.LogLevel);
        FindPlayerFolder();
        Log::WriteTo(Files::PlayerFolder() + "/log.txt");
        Engine engine(options.Engine);
        Game game(engine, options.Launch);
        const Task<> start = game.Start();
        start.OnEnd([&] {
            const bool isWatched = options.Launch.LevelId.empty() && options.Screenshot.empty();
            const bool isTold = isWatched && engine.Scenes.Find("SceneApp"); // on the loading screen
            if (start.Status() == TaskStatus::Failed && !isTold)
                engine.Quit();
        });
        if (!options.Screenshot.empty())
            TakeScreenshot(engine, options);
        else if (start.Status() != TaskStatus::Failed)
            engine.Run();
        if (start.HasEnded())
            start.ThrowUnlessCompleted();
        return 0;
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 1;
    }
}
