#include "engine/loop/Engine.h"
#include "engine/animation/Animated.h"
#include "engine/draw/Atlas.h"
#include "engine/layout/Layout.h"
#include <SDL_events.h>
#include <SDL_timer.h>

namespace
{
constexpr double SecondsToLoadPerFrame = 0.003;
constexpr double SecondsForLastCalls = 0.5;
constexpr double SecondsAwake = 1;          // after each input, and after the picture has moved
constexpr double SecondsWhileMoving = 0.05; // from one change to the next. What ticks more slowly wakes nobody
constexpr double SecondsOfRest = 0.1;
constexpr double SecondsAtLeisure = 1 / 30.0; // what still moves then shall not stutter
constexpr double SecondsOfNap = 1 / 30.0;     // then it looks for input
constexpr double SecondsUnseen = 0.05;        // nothing is drawn, but a match between players goes on
constexpr double SecondsOfSleep = 1;

// SDL can do that, too, but on phones it then looks a thousand times a second.
void WaitForInput(int milliseconds)
{
    const Uint64 end = SDL_GetTicks64() + Uint64(milliseconds);
    for (SDL_PumpEvents(); !SDL_HasEvents(SDL_FIRSTEVENT, SDL_LASTEVENT); SDL_PumpEvents()) {
        const Uint64 now = SDL_GetTicks64();
        if (now >= end)
            return;
        SDL_Delay(Uint32(std::min<Uint64>(end - now, Uint64(SecondsOfNap * 1000))));
    }
}
} // namespace

Engine::Engine(const EngineOptions& options)
    : Clock(options.Run),
      Window(options.Window),
      Graphics(Window, options.ContentFolder + "/fonts"),
      Assets(options.ContentFolder),
      Mixer(options.Run == ::Clock::Run::Real),
      Waits(Clock),
      Scenes(Services, Clock),
      Canvases(Scenes),
      Pointers(Screen, Clock, Scenes, Canvases, Keyboard),
      Input(Keyboard, Pointers),
      _devices(Window, Graphics, Screen, Input)
{
    Graphics.Fonts().Sprites = [this](std::string_view name) {
        return Assets.Contents().Find(name) ? Assets.Get<Picture>(name) : nullptr;
    };
    Graphics.List().Pictures().Worker.IsPatient = Clock.IsStepped();
    for (const LensManager<BooleanLens>* awake : {&_presences, &_lights})
        awake->LensChanged().Subscribe([this] { TellDisplay(); }).AddTo(_ties);
    BindServices();
}

void Engine::TellDisplay()
{
    Window.LetDisplaySleep(!_presences.AnyLensesExist() && !_lights.AnyLensesExist());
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
    Services.Bind<AudioMixerManager>().Instance(Volumes);
    Services.Bind<MusicDatabase>().Instance(Pieces);
    Services.Bind<MusicManager>().Instance(Music);
    Services.Bind<SoundEffectsManager>().Instance(SoundEffects);
    Services.Bind<::Templates>().Instance(Templates);
    Services.Bind<FrameWaits>().Instance(Waits);
    Services.Bind<FrameStreams>().Instance(Streams);
    Services.Bind<::LastCalls>().Instance(LastCalls);
    Services.Bind<::Scenes>().Instance(Scenes);
    Services.Bind<::Canvases>().Instance(Canvases);
    Services.Bind<::Keyboard>().Instance(Keyboard);
    Services.Bind<::Pointers>().Instance(Pointers);
    Services.Bind<::Input>().Instance(Input);
}

void Engine::Run()
{
    _isRunning = true;
    while (_isRunning)
        RunFrame();
    FinishLastCalls();
}

void Engine::RunFrame()
{
    const double started = Clock.RealTime();
    Clock.StartFrame();
    PlayFrame();
    WaitForNextFrame(started);
}

void Engine::FinishLastCalls()
{
    Window.Hide();
    LastCalls.OnQuit.Publish();
    const double end = Clock.RealTime() + SecondsForLastCalls;
    while (!LastCalls.AreDone() && Clock.RealTime() < end) {
        Clock.StartFrame();
        PlayFrame();
        SDL_Delay(1);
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
    if (_devices.HeardPlayer())
        _lastInput = Clock.RealTime();
    Canvases.Fit();
    Input.Deliver();

    Streams.NetworkTick.Publish();
    Waits.ResumeFrameStart();
    const bool hasSceneChanged = Scenes.RunRequests();
    hooks.RunStarts();
    hooks.RunUpdates();
    Streams.Updated.Publish();

    Waits.ResumeOthers();
    if (!hasSceneChanged) // that was work enough for a frame: the next one loads, and shows it
        Assets.FinishLoads(Clock, SecondsToLoadPerFrame, [&hooks] { return !hooks.HasWaitingStarts(); });
    hooks.RunLateUpdates();

    MoveAnimations(hooks, Clock.FrameTime());
    Mixer.Update(hooks, Clock.UnscaledFrameTime());
    Tracks.Update(Clock.UnscaledFrameTime());
    SoundEffects.Update();
    Layout::RebuildChanged(hooks);
    if (DrawsFrames && !_devices.IsHidden() && !hasSceneChanged)
        Draw();
    Streams.Ended.Publish();
    hooks.FreeDestroyed();
}

void Engine::Draw()
{
    DrawList& list = Graphics.BeginFrame();
    const auto drawWorld = [&] { Painter.Draw(Scenes.GetHooks(), list); };
    const auto drawCanvases = [&] { Canvases.Draw(list); };
    CallGuarded(drawWorld);
    CallGuarded(drawCanvases);
    if (Graphics.ShowFrame())
        NoteChange();
}

void Engine::NoteChange()
{
    const double now = Clock.RealTime();
    if (now < std::exchange(_lastChange, now) + SecondsWhileMoving)
        _lastMovement = now;
}

double Engine::SecondsToNextFrame() const
{
    const double frame = 1.0 / Screen.RefreshRate;
    const double due = Assets.IsLoading() ? 0 : Waits.SecondsToNextDue();
    if (_devices.IsHidden())
        return std::clamp(due, SecondsUnseen, _presences.AnyLensesExist() ? SecondsUnseen : SecondsOfSleep);
    const double now = Clock.RealTime();
    const bool isStill = now > _lastChange + SecondsWhileMoving && now > _lastMovement + SecondsAwake;
    if (now <= _lastInput + SecondsAwake || (!isStill && !_rests.AnyLensesExist()))
        return frame;
    return std::clamp(due, frame, std::max(frame, isStill ? SecondsOfRest : SecondsAtLeisure));
}

// Some displays hold the game back until they have shown the frame; for the others it waits itself. Whatever the player
// does ends a long wait.
void Engine::WaitForNextFrame(double frameStarted)
{
    const double wait = SecondsToNextFrame();
    const double left = frameStarted + wait - Clock.RealTime();
    if (left <= 0.001)
        return;
    const auto milliseconds = static_cast<int>(left * 1000);
    if (wait > 1.0 / Screen.RefreshRate)
        WaitForInput(milliseconds);
    else
        SDL_Delay(static_cast<Uint32>(milliseconds));
}
