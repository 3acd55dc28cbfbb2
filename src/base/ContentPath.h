#pragma once
#include <string>

// The folder of the built content: the environment variable GAME_CONTENT names it, or else it lies beside the program.
std::string ContentPath();
