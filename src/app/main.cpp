// The game. `game --help` tells what it understands.
#include "shell/Game.h"
#include "shell/GameOptions.h"

#include <cstdio>
#include <exception>

int main(int count, char** arguments)
{
    try {
        const GameOptions options = ReadGameOptions({arguments + 1, arguments + count});
        if (options.ShowsHelp) {
            std::puts(GameOptions::Help);
            return 0;
        }
        Engine engine(options.Engine);
        Game game(engine);
        const Task<> start = game.Start(options.LevelId);
        if (options.Screenshot.empty()) {
            engine.Run();
        } else {
            while (engine.Clock.Time() < options.ScreenshotAtSeconds)
                engine.Step();
            engine.Graphics.Save(options.Screenshot);
        }
        if (start.Status() == TaskStatus::Failed)
            start.ThrowUnlessCompleted();
        return 0;
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 1;
    }
}
