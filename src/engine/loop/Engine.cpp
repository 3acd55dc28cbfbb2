#include "engine/loop/Engine.h"
#include "engine/animation/Animated.h"
#include "engine/layout/Layout.h"
#include <SDL_timer.h>

namespace
{
constexpr float LoadMillisecondsPerFrame = 8;
}

Engine::Engine(const EngineOptions& options)
    : Clock(options.Run),
      Window(options.Window),
      Graphics(Window, options.ContentFolder + "/fonts"),
      Assets(options.ContentFolder),
      Mixer(options.Run == ::Clock::Run::Real),
      Waits(Clock),
      Scenes(Services, Clock),
      Canvases(Scenes),
      Pointers(Screen, Scenes, Canvases, Keyboard),
      Input(Keyboard, Pointers),
      _devices(Window, Graphics, Screen, Input)
{
    Graphics.Fonts().Sprites = [this](std::string_view name) {
        return Assets.Contents().Find(name) ? Assets.Get<Picture>(name) : nullptr;
    };
    BindServices();
}

void Engine::BindServices()
{
    Services.Bind<Engine>().Instance(*this);
    Services.Bind<::Clock>().Instance(Clock);
    Services.Bind<::Screen>().Instance(Screen);
    Services.Bind<::Window>().Instance(Window);
    Services.Bind<::Graphics>().Instance(Graphics);
    Services.Bind<Fonts>().Instance(Graphics.Fonts());
    Services.Bind<WorldPainter>().Instance(Painter);
    Services.Bind<::Assets>().Instance(Assets);
    Services.Bind<AudioMixer>().Instance(Mixer);
    Services.Bind<MusicManager>().Instance(Music);
    Services.Bind<SoundEffectsManager>().Instance(SoundEffects);
    Services.Bind<::Templates>().Instance(Templates);
    Services.Bind<FrameWaits>().Instance(Waits);
    Services.Bind<FrameStreams>().Instance(Streams);
    Services.Bind<::Scenes>().Instance(Scenes);
    Services.Bind<::Canvases>().Instance(Canvases);
    Services.Bind<::Keyboard>().Instance(Keyboard);
    Services.Bind<::Pointers>().Instance(Pointers);
    Services.Bind<::Input>().Instance(Input);
}

void Engine::Run()
{
    _isRunning = true;
    while (_isRunning) {
        const double started = Clock.RealTime();
        Clock.StartFrame();
        PlayFrame();
        WaitForNextFrame(started);
    }
}

void Engine::Step(double seconds)
{
    Clock.StartFrame(seconds);
    PlayFrame();
}

void Engine::PlayFrame()
{
    Hooks& hooks = Scenes.GetHooks();
    Waits.BeginFrame();

    if (!_devices.Read())
        Quit();
    Canvases.Fit();
    Input.Deliver();

    Streams.NetworkTick.Publish();
    Waits.ResumeFrameStart();
    Scenes.RunRequests();
    hooks.RunStarts();
    hooks.RunUpdates();
    Streams.Updated.Publish();

    Waits.ResumeOthers();
    Assets.FinishLoads(LoadMillisecondsPerFrame, [&hooks] { return !hooks.HasWaitingStarts(); });
    hooks.RunLateUpdates();

    MoveAnimations(hooks, Clock.FrameTime());
    Mixer.Update(hooks, Clock.UnscaledFrameTime());
    Music.Update(Clock.UnscaledFrameTime());
    SoundEffects.Update();
    Layout::RebuildChanged(hooks);
    if (DrawsFrames && !_devices.IsPaused())
        Draw();
    Streams.Ended.Publish();
    hooks.FreeDestroyed();
}

void Engine::Draw()
{
    DrawList& list = Graphics.BeginFrame();
    Painter.Draw(Scenes.GetHooks(), list);
    Canvases.Draw(list);
    Graphics.ShowFrame();
}

// Some displays hold the game back until they have shown the frame; for the others it waits itself.
void Engine::WaitForNextFrame(double frameStarted) const
{
    const double left = frameStarted + 1.0 / Screen.RefreshRate - Clock.RealTime();
    if (left > 0.001)
        SDL_Delay(static_cast<Uint32>(left * 1000));
}
