#pragma once
#include <string>

// How the game is to begin.
struct LaunchOptions {
    std::string LevelId; // straight into this battle; empty: the first battle for who is new, the menu for all others
    bool OpensEditor = false;     // for maps, in place of the game
    bool IsForDevelopers = false; // with their tools, and their launch menu before anything else
};
