// Shows the pages of the gallery in a window: the arrow keys turn them.
// gallery --save FOLDER saves a picture of each page instead; without a display, set SDL_VIDEODRIVER=offscreen.
#include "engine/gallery/Pages.h"
#include "engine/loop/Engine.h"
#include <cstdio>
#include <cstdlib>
#include <filesystem>

namespace
{
void SavePages(Engine& engine, const std::string& folder, std::string_view only)
{
    std::filesystem::create_directories(folder);
    for (const GalleryPage& page : GalleryPages()) {
        if (!only.empty() && only != page.Name)
            continue;
        engine.Scenes.CloseAll();
        engine.Scenes.Open(page.Name, page.Build);
        for (int frame = 0; frame < 90; frame++)
            engine.Step();
        std::string file = folder + "/" + page.Name + ".png";
        engine.Graphics.Save(file);
        std::printf("%s: %zu triangles in %zu calls\n", file.c_str(), engine.Graphics.List().Indices().size() / 3,
                    engine.Graphics.List().Batches().size());
    }
}
} // namespace

int main(int count, char** arguments)
{
    const char* folder = std::getenv("GAME_CONTENT");
    EngineOptions options;
    options.Window.Title = "Gallery";
    options.ContentFolder = folder ? folder : "content";
    bool saves = count > 2 && std::string_view(arguments[1]) == "--save";
    if (saves)
        options.Run = Clock::Run::Stepped;
    Engine engine(options);
    if (saves) {
        SavePages(engine, arguments[2], count > 3 ? arguments[3] : "");
        return 0;
    }
    for (const GalleryPage& page : GalleryPages())
        engine.Scenes.Register(page.Name, page.Build);
    int shown = 0;
    auto turn = [&engine, &shown](int by) {
        int pageCount = int(GalleryPages().size());
        shown = (shown + by + pageCount) % pageCount;
        engine.Scenes.LoadAlone(GalleryPages()[shown].Name).Forget();
    };
    turn(0);
    engine.Streams.Updated.Subscribe([&engine, &turn](Unit) {
        if (engine.Keyboard.WentDown(Key::Right))
            turn(1);
        if (engine.Keyboard.WentDown(Key::Left))
            turn(-1);
    });
    engine.Run();
}
