/*
 * Turns the command line into options in one pass from left to right. Flags are dealt with first;
 * whatever is left must be an option followed by its value, and what fits neither throws.
 */
#include "shell/GameOptions.h"

#include "base/ContentPath.h"
#include "base/Text.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

GameOptions ReadGameOptions(std::span<char*> arguments)
{
    GameOptions options;
    options.Engine.ContentFolder = ContentPath();
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view option = arguments[i];
        if (option == "--help") {
            // Returns at once: what follows --help is not even checked, while an error before it
            // still throws.
            options.ShowsHelp = true;
            return options;
        }
        if (option == "--developer") {
            options.Launch.IsForDevelopers = true;
            // A level that is already lower stays as it is.
            options.LogLevel = std::min(options.LogLevel, Log::Level::Information);
            continue;
        }
        if (option == "--details") {
            options.LogLevel = Log::Level::Detail;
            continue;
        }
        if (option == "--editor") {
            options.Launch.OpensEditor = true;
            continue;
        }
        if (i + 1 == arguments.size())
            throw std::runtime_error(Format("{0} wants a value. See --help.", option));
        // Moves the index on, so the value is not read as an option in the next round, even if it
        // begins with dashes.
        const char* value = arguments[++i];
        // For --size, 1280x720 fills both numbers and goes on with the loop; 1280 alone fills one,
        // matches no later branch and ends in the throw.
        if (option == "--level")
            options.Launch.LevelId = value;
        else if (option == "--size" &&
                 std::sscanf(value, "%dx%d", &options.Engine.Window.Width, &options.Engine.Window.Height) == 2)
            continue;
        else if (option == "--screenshot")
            options.Screenshot = value;
        else if (option == "--at")
            options.ScreenshotAtSeconds = std::atof(value);
        else
            throw std::runtime_error(Format("{0} {1} is not understood. See --help.", option, value));
    }
    // The file name decides this, so --at alone leaves the clock's way of running as it was.
    if (!options.Screenshot.empty())
        options.Engine.Run = Clock::Run::Stepped;
    return options;
}
