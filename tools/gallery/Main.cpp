// Shows the pages of the gallery in a window, or saves pictures of them.
#include "base/ContentPath.h"
#include "engine/loop/Engine.h"
#include "look/gallery/Pages.h"

#include <cstdio>
#include <filesystem>

namespace
{
constexpr const char* Usage = "gallery                       shows all pages: the arrow keys turn them\n"
                              "gallery PAGE                  begins with this one\n"
                              "gallery --save FOLDER [PAGE]  saves a picture of each, or of this one\n"
                              "  --size WIDTHxHEIGHT         of the window, such as 844x390\n"
                              "Without a display, set SDL_VIDEODRIVER=offscreen.\n"
                              "Pages:";

struct Options {
    EngineOptions Engine;
    std::string Folder; // to save to; empty: a window
    std::string Page;
};

int IndexOf(std::string_view page)
{
    const auto found = std::ranges::find(GalleryPages(), page, &GalleryPage::Name);
    return found == GalleryPages().end() ? -1 : static_cast<int>(found - GalleryPages().begin());
}

void PrintUsage()
{
    std::printf("%s", Usage);
    for (const GalleryPage& page : GalleryPages())
        std::printf(" %s", page.Name);
    std::printf("\n");
}

// False, after saying why, when something is not understood.
bool Read(std::span<char*> arguments, Options& options)
{
    for (std::size_t i = 0; i < arguments.size(); i++) {
        const std::string_view option = arguments[i];
        const bool hasValue = i + 1 < arguments.size();
        WindowOptions& window = options.Engine.Window;
        if (option == "--save" && hasValue)
            options.Folder = arguments[++i];
        else if (option == "--size" && hasValue &&
                 std::sscanf(arguments[i + 1], "%dx%d", &window.Width, &window.Height) == 2)
            i++;
        else if (options.Page.empty() && IndexOf(option) >= 0)
            options.Page = option;
        else {
            std::fprintf(stderr, "gallery: '%s' is neither a page nor a whole option. See --help.\n", arguments[i]);
            return false;
        }
    }
    return true;
}

void SavePages(Engine& engine, const Options& options)
{
    std::filesystem::create_directories(options.Folder);
    for (const GalleryPage& page : GalleryPages()) {
        if (!options.Page.empty() && options.Page != page.Name)
            continue;
        engine.Scenes.CloseAll();
        engine.Scenes.Open(page.Name, page.Build);
        for (int frame = 0; frame < 90; frame++)
            engine.Step();
        const std::string file = options.Folder + "/" + page.Name + ".png";
        engine.Graphics.Save(file);
        std::printf("%s: %zu triangles in %zu calls\n", file.c_str(), engine.Graphics.List().Indices().size() / 3,
                    engine.Graphics.List().Batches().size());
    }
}

void ShowPages(Engine& engine, int shown)
{
    for (const GalleryPage& page : GalleryPages())
        engine.Scenes.Register(page.Name, page.Build);
    const auto turn = [&engine, &shown](int by) {
        const int pageCount = static_cast<int>(GalleryPages().size());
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
} // namespace

int main(int count, char** arguments)
{
    const std::span all(arguments + 1, arguments + count);
    if (std::ranges::find(all, std::string_view("--help")) != all.end()) {
        PrintUsage();
        return 0;
    }
    Options options;
    options.Engine.Window.Title = "Gallery";
    if (!Read(all, options))
        return 2;
    try {
        options.Engine.ContentFolder = ContentPath();
        if (!options.Folder.empty())
            options.Engine.Run = Clock::Run::Stepped;
        Engine engine(options.Engine);
        if (options.Folder.empty())
            ShowPages(engine, std::max(0, IndexOf(options.Page)));
        else
            SavePages(engine, options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "gallery: %s\n", error.what());
        return 1;
    }
}
