#pragma once
#include "engine/loop/Engine.h"
#include <cstdlib>
#include <filesystem>

// For an engine whose frames a test steps. Nobody sees its window.
inline EngineOptions TestOptions(int width = 640, int height = 360)
{
    const char* content = std::getenv("GAME_CONTENT");
    return {.Window = {.Width = width, .Height = height},
            .ContentFolder = content ? content : "content",
            .Run = Clock::Run::Stepped};
}

// What the game shows now, for who wants to look: into the folder "pictures" beside the content.
inline void SavePicture(Engine& engine, const std::string& name)
{
    const std::filesystem::path folder = std::filesystem::path(TestOptions().ContentFolder).parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    const bool drawsFrames = std::exchange(engine.DrawsFrames, true);
    engine.Step();
    engine.DrawsFrames = drawsFrames;
    engine.Graphics.Save((folder / (name + ".png")).string());
}
