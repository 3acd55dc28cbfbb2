#pragma once
#include "engine/loop/Engine.h"
#include <cstdlib>

// For an engine whose frames a test steps. Nobody sees its window.
inline EngineOptions TestOptions(int width = 640, int height = 360)
{
    const char* content = std::getenv("GAME_CONTENT");
    return {.Window = {.Width = width, .Height = height},
            .ContentFolder = content ? content : "content",
            .Run = Clock::Run::Stepped};
}
