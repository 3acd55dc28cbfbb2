#include "base/ContentPath.h"
#include "engine/layout/Layout.h"
#include "engine/loop/Engine.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include <benchmark/benchmark.h>

namespace
{
EngineOptions Options()
{
    return {.ContentFolder = ContentPath(), .Run = Clock::Run::Stepped};
}

struct Counter final : Component {
    int Frames = 0;
    void Update() override { Frames++; }
};

// Ten rows of pictures (two triangles each) and texts, all on one canvas.
void BuildFullCanvas(Scene& scene)
{
    auto& assets = scene.Services().Get<Assets>();
    const auto icons = assets.Locations("Icons/Abilities", Catalogue::Kind::Picture);
    SceneObject& canvas = scene.AddObject("Canvas").Add<ScreenCanvas>().Object();
    for (int i = 0; i < 5000; i++) {
        auto& image = canvas.AddChild("Picture").Add<Image>();
        image.Picture = assets.Get<Picture>(icons[i % icons.size()]->Address);
        image.Rect().Place(Anchor::LowerLeft, {float(i % 100) * 12, float(i / 100) * 14}, {24, 24});
    }
    for (int i = 0; i < 500; i++) {
        auto& text = canvas.AddChild("Text").Add<Text>();
        text.Style.Size = 16;
        text.Set("Slug " + std::to_string(i));
        text.Rect().Place(Anchor::LowerLeft, {float(i % 10) * 120, float(i / 10) * 14}, {110, 20});
    }
}

// What the layer itself does in a frame, without the driver.
void DrawFullCanvas(benchmark::State& state)
{
    Engine engine(Options());
    engine.Scenes.Open("Full", BuildFullCanvas);
    engine.Step();
    for (auto _ : state) {
        Layout::RebuildChanged(engine.Scenes.GetHooks());
        DrawList& list = engine.Graphics.BeginFrame();
        engine.Canvases.Draw(list);
        benchmark::DoNotOptimize(list.Vertices().size());
    }
    state.counters["triangles"] = double(engine.Graphics.List().Indices().size() / 3);
}
BENCHMARK(DrawFullCanvas)->Unit(benchmark::kMillisecond);

void HoverOverFullCanvas(benchmark::State& state)
{
    Engine engine(Options());
    engine.Scenes.Open("Full", BuildFullCanvas);
    engine.Step();
    for (auto _ : state)
        benchmark::DoNotOptimize(engine.Canvases.Find({600, 300}));
}
BENCHMARK(HoverOverFullCanvas)->Unit(benchmark::kMillisecond);

void UpdateComponents(benchmark::State& state)
{
    Engine engine(Options());
    Scene& scene = engine.Scenes.Open("Many", [&](Scene& made) {
        for (int i = 0; i < state.range(0); i++)
            made.AddObject("counter").Add<Counter>();
    });
    scene.GetHooks().RunStarts();
    for (auto _ : state)
        scene.GetHooks().RunUpdates();
}
BENCHMARK(UpdateComponents)->Arg(1000)->Unit(benchmark::kMicrosecond);
} // namespace
