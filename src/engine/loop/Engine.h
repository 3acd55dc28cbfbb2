#pragma once
#include "base/Clock.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/container/Templates.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/WorldPainter.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Screen.h"
#include "engine/loop/DeviceReader.h"
#include "engine/loop/FrameStreams.h"
#include "engine/loop/LastCalls.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioMixerManager.h"
#include "engine/sound/MusicDatabase.h"
#include "engine/sound/MusicTrackManager.h"
#include "engine/sound/SoundEffectsManager.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Pointers.h"
#include "engine/window/Window.h"
#include "reactive/FrameWaits.h"

struct EngineOptions {
    WindowOptions Window;
    std::string ContentFolder = "content";
    Clock::Run Run = Clock::Run::Real; // stepped: frames come when they are asked for, and last as long as is said
};

// Everything that a screen or a view of the game stands on, and the loop that drives it. Scenes find each part of it
// in their container.
class Engine final
{
public:
    explicit Engine(const EngineOptions& options = {});
    ~Engine() { Scenes.CloseAll(); } // while all that its objects use is there
    Engine(const Engine&) = delete;

    void Run(); // until the player closes the game, or somebody calls Quit, and the last calls are over
    void Quit() { _isRunning = false; }
    void RunFrame();                      // one of these frames, with the wait for the next one
    void Step(double seconds = 1.0 / 60); // one frame that lasts this long
    // While anybody holds one of these, the picture is drawn less often between inputs, which spares the battery. For a
    // paused battle, or where things move only to be looked at.
    Ref<BooleanLens> RequestRest() { return _rests.CreateLens(); }
    double SecondsUntouched() const { return Clock.RealTime() - _lastInput; }
    // While anybody holds one of these, the game goes on when nobody sees its window: others count on it. Else it
    // sleeps then.
    Ref<BooleanLens> RequestPresence() { return _presences.CreateLens(); }
    // While anybody holds one of these, or a presence, the display stays on though nobody touches it.
    Ref<BooleanLens> RequestLight() { return _lights.CreateLens(); }
    bool DrawsFrames = true; // stepped runs switch it off where nobody looks: drawing takes most of their time

    ::Clock Clock;
    ::Screen Screen;
    ::Window Window;
    ::Graphics Graphics;
    ::Assets Assets;
    ::AudioMixer Mixer;
    AudioMixerManager Volumes{Mixer};
    MusicDatabase Pieces{Assets};
    MusicManager Music;
    MusicTrackManager Tracks{Music, Mixer};
    SoundEffectsManager SoundEffects{Mixer, Clock};
    ::Templates Templates;
    ::FrameWaits Waits;
    ::FrameStreams Streams;
    ::LastCalls LastCalls;
    Container Services; // the outermost one
    ::Scenes Scenes;
    ::Canvases Canvases;
    ::Keyboard Keyboard;
    ::Pointers Pointers;
    ::Input Input;
    WorldPainter Painter;

private:
    void BindServices();
    void PlayFrame(); // when the clock has moved on
    void Draw();
    void NoteChange(); // of the picture
    void TellDisplay();
    double SecondsToNextFrame() const;
    void WaitForNextFrame(double frameStarted);
    void FinishLastCalls();

    DeviceReader _devices;
    LensManager<BooleanLens> _rests;
    LensManager<BooleanLens> _presences;
    LensManager<BooleanLens> _lights;
    DisposableGroup _ties;
    double _lastInput = 0;    // real time
    double _lastChange = 0;   // of the picture
    double _lastMovement = 0; // one change soon after the other
    bool _isRunning = false;
};
