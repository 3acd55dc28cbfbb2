#include "base/ContentPath.h"
#include "engine/loop/Engine.h"
#include "engine/ui/ScrollArea.h"
#include "look/gallery/Pages.h"

#include <benchmark/benchmark.h>

// A screen with a list of 500 cards: the gallery's "screen" page.
namespace
{
EngineOptions Options()
{
    return {.ContentFolder = ContentPath(), .Run = Clock::Run::Stepped};
}

void OpenScreen(Engine& engine)
{
    const auto page = std::ranges::find(GalleryPages(), std::string_view("screen"), &GalleryPage::Name);
    engine.Scenes.Open(page->Name, page->Build);
    engine.Step();
}

void OpenLongList(benchmark::State& state)
{
    Engine engine(Options());
    OpenScreen(engine); // its pictures are drawn now
    for (auto _ : state) {
        engine.Scenes.CloseAll();
        OpenScreen(engine);
    }
}
BENCHMARK(OpenLongList)->Unit(benchmark::kMillisecond);

// Without what the driver does.
void ScrollLongList(benchmark::State& state)
{
    Engine engine(Options());
    OpenScreen(engine);
    engine.DrawsFrames = false;
    SceneObject& canvas = *engine.Scenes.All().back()->Roots()[0];
    auto& area = *canvas.GetBelow<ScrollArea>();
    float position = 1;
    for (auto _ : state) {
        position = position < 0.02f ? 1 : position - 0.004f;
        area.SetPosition({0, position});
        engine.Step();
        engine.Canvases.Draw(engine.Graphics.BeginFrame());
    }
}
BENCHMARK(ScrollLongList)->Unit(benchmark::kMillisecond);
} // namespace
