#pragma once
#include "base/ContentPath.h"
#include "engine/loop/Engine.h"

#include <cstdlib>
#include <filesystem>

// Whether each picture becomes a sheet of eight: on screens of four shapes, without and with a notch.
inline bool SavesSheets()
{
    return std::getenv("GAME_SHEETS") != nullptr;
}

// For an engine whose frames a test steps. Nobody sees its window.
inline EngineOptions TestOptions(int width = 640, int height = 360)
{
    if (SavesSheets()) { // a window that nobody sees can only become smaller
        width = 2400;
        height = 1536;
    }
    return {.Window = {.Width = width, .Height = height}, .ContentFolder = ContentPath(), .Run = Clock::Run::Stepped};
}

// What the game shows now, for who wants to look: into the folder "pictures" beside the content.
inline void SavePicture(Engine& engine, const std::string& name)
{
    const std::filesystem::path folder = std::filesystem::path(ContentPath()).parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    const auto save = [&](const std::string& file) {
        const bool drawsFrames = std::exchange(engine.DrawsFrames, true);
        engine.Step();
        engine.DrawsFrames = drawsFrames;
        engine.Graphics.Save((folder / (file + ".png")).string());
    };
    if (!SavesSheets())
        return save(name);

    const Vector2 before = engine.Screen.Size();
    const Rectangle safeBefore = engine.Screen.SafeArea();
    const auto show = [&engine](Vector2 size, const Rectangle& safe) {
        engine.Window.SetSize(int(size.X), int(size.Y));
        engine.Step();
        engine.Screen.SetSafeArea(safe);
        for (int frame = 0; frame < 40; ++frame) // until all has found its place
            engine.Step();
    };
    for (const Vector2 size : {Vector2{1280, 720}, {1334, 750}, {2400, 1080}, {2048, 1536}})
        for (const float notch : {0.0f, size.Y / 720}) {
            const Rectangle safe{110 * notch, 60 * notch, size.X - 170 * notch, size.Y - 60 * notch};
            show(size, safe);
            save("sheet_" + name + "_" + std::to_string(int(size.X)) + (notch > 0 ? "_notch" : ""));
        }
    show(before, safeBefore == Rectangle{0, 0, before.X, before.Y} ? Rectangle() : safeBefore);
}
