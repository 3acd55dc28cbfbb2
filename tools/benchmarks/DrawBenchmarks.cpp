#include "base/ContentPath.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TextRenderer.h"
#include "engine/loop/Engine.h"
#include <benchmark/benchmark.h>

// What the engine itself does to show a frame; the drawing driver's share is left out where it says so.
namespace
{
// 5,000 sprites (10,000 triangles) and 500 texts that stand in the world, sorted and projected anew in each frame.
void BuildCrowd(Scene& scene)
{
    auto& camera = scene.AddObject("Camera").Add<Camera>();
    camera.FieldOfView = 10;
    camera.Aim(Vector3{32, 0, 32} - Normalized(Vector3{1, -1, 1}) * 300, {1, -1, 1});
    Assets& assets = scene.Services().Get<Assets>();
    const char* kinds[] = {"slug_boulderback", "slug_cinder", "slug_dotling", "slug_drummer", "slug_frostbell"};
    for (int i = 0; i < 5000; i++) {
        SceneObject& slug = scene.AddObject("Slug");
        slug.SetPosition({float(i % 71) * 0.9f, 0, float(i / 71) * 0.9f});
        slug.Add<SpriteRenderer>(assets.Get<Picture>(std::string("SlugIcons/") + kinds[i % 5]), 1.0f);
        if (i % 10 == 0)
            slug.AddChild("Words").Add<TextRenderer>("+" + std::to_string(i)).HasOutline = false;
    }
}

void FillFrameOfWorld(benchmark::State& state)
{
    Engine engine({.ContentFolder = ContentPath(), .Run = Clock::Run::Stepped});
    engine.Scenes.Open("Crowd", BuildCrowd);
    engine.Step();
    for (auto _ : state) {
        DrawList& list = engine.Graphics.BeginFrame();
        engine.Painter.Draw(engine.Scenes.GetHooks(), list);
        benchmark::DoNotOptimize(list.Indices().data());
    }
    state.counters["triangles"] = double(engine.Graphics.List().Indices().size()) / 3;
    state.counters["calls"] = double(engine.Graphics.List().Batches().size());
}
BENCHMARK(FillFrameOfWorld)->Unit(benchmark::kMillisecond);

// The same amount on a canvas: no objects, only drawing.
void FillFrameOfCanvas(benchmark::State& state)
{
    Engine engine({.ContentFolder = ContentPath(), .Run = Clock::Run::Stepped});
    PicturePtr picture = engine.Assets.Get<Picture>("SlugIcons/slug_cinder");
    std::vector<TextLayout> texts;
    for (int i = 0; i < 500; i++)
        texts.emplace_back(engine.Graphics.Fonts(), "Slug " + std::to_string(i), TextStyle{.Size = 14});
    for (auto _ : state) {
        DrawList& list = engine.Graphics.BeginFrame();
        for (int i = 0; i < 5000; i++)
            list.Draw(*picture, {float(i % 100) * 12, float(i / 100) * 14, 24, 24});
        for (int i = 0; i < 500; i++)
            list.Draw(texts[i], {float(i % 10) * 120, 20 + float(i / 10) * 14});
        benchmark::DoNotOptimize(list.Indices().data());
    }
    state.counters["triangles"] = double(engine.Graphics.List().Indices().size()) / 3;
}
BENCHMARK(FillFrameOfCanvas)->Unit(benchmark::kMillisecond);

// With the driver.
void ShowFrameOfWorld(benchmark::State& state)
{
    Engine engine({.ContentFolder = ContentPath(), .Run = Clock::Run::Stepped});
    engine.Scenes.Open("Crowd", BuildCrowd);
    for (auto _ : state)
        engine.Step();
}
BENCHMARK(ShowFrameOfWorld)->Unit(benchmark::kMillisecond);

// Texts that change in every frame are drawn to pixels anew.
void SetNewTexts(benchmark::State& state)
{
    Engine engine({.ContentFolder = ContentPath(), .Run = Clock::Run::Stepped});
    int number = 0;
    for (auto _ : state) {
        DrawList& list = engine.Graphics.BeginFrame();
        for (int i = 0; i < 50; i++)
            list.Draw(TextLayout(engine.Graphics.Fonts(), std::to_string(++number), {}), {float(i) * 20, 100});
    }
}
BENCHMARK(SetNewTexts)->Unit(benchmark::kMillisecond);
} // namespace
