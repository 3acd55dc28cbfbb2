#pragma once
#include "base/ContentPath.h"
#include "engine/loop/Engine.h"
#include <filesystem>

// For an engine whose frames a test steps. Nobody sees its window.
inline EngineOptions TestOptions(int width = 640, int height = 360)
{
    return {.Window = {.Width = width, .Height = height}, .ContentFolder = ContentPath(), .Run = Clock::Run::Stepped};
}

// What the game shows now, for who wants to look: into the folder "pictures" beside the content.
inline void SavePicture(Engine& engine, const std::string& name)
{
    const std::filesystem::path folder = std::filesystem::path(ContentPath()).parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    const bool drawsFrames = std::exchange(engine.DrawsFrames, true);
    engine.Step();
    engine.DrawsFrames = drawsFrames;
    engine.Graphics.Save((folder / (name + ".png")).string());
}
