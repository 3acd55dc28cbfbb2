/*
 * Holds what the command line decides for the engine, the launch, the log and the screenshot. The
 * defaults below stand for whatever is not given.
 */
#pragma once
#include "base/Log.h"
#include "engine/loop/Engine.h"
#include "shell/start/LaunchOptions.h"

#include <span>

// What the game was told on its command line.
struct GameOptions {
    // Written by hand: a new option needs a branch in ReadGameOptions as well as its line here.
    static constexpr const char* Help =
        "game [--level ID] [--size WIDTHxHEIGHT] [--screenshot FILE [--at SECONDS]]\n"
        "     [--developer] [--details] [--editor]\n"
        "  --level       plays this level, such as level_chapter1_stage2\n"
        "  --screenshot  plays without being watched until that time, saves the picture "
        "and ends\n"
        "  --developer   begins with the developers' menu, and adds their tools to menus and battles\n"
        "  --details     tells on the console what happens at each turn, too\n"
        "  --editor      opens the map editor";

    EngineOptions Engine;
    LaunchOptions Launch;
    Log::Level LogLevel = Log::Level::Warning;
    // Empty means that no picture is wanted; a name also makes the engine's clock run stepped.
    std::string Screenshot;
    double ScreenshotAtSeconds = 5;
    // When this is set, the arguments after --help have not been read.
    bool ShowsHelp = false;
};

// Throws std::runtime_error for what it does not understand.
GameOptions ReadGameOptions(std::span<char*> arguments);
