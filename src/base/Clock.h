#pragma once
#include <chrono>

// The game's clocks, in seconds. The loop moves them on once a frame; only the real time and the date also move within
// a frame. A stepped clock moves only when told to, so that a run without a window takes no time and repeats exactly.
class Clock
{
public:
    enum class Run { Real, Stepped };
    explicit Clock(Run run = Run::Real);
    bool IsStepped() const { return _run == Run::Stepped; }

    void StartFrame();                    // the frame lasted as long as it really did
    void StartFrame(double frameSeconds); // it lasted this long; on a stepped clock everything moves on by it
    void Advance(double seconds);         // moves the real time and the date of a stepped clock within a frame
    void NoteSceneLoaded() { _sceneLoaded = _time; }

    float TimeScale = 1;
    float FrameTime() const { return static_cast<float>(_frameTime); } // scaled, not capped
    float UnscaledFrameTime() const { return static_cast<float>(_unscaledFrameTime); }
    double Time() const { return _time; } // the sum of scaled frame times
    double UnscaledTime() const { return _unscaledTime; }
    double SceneTime() const { return _time - _sceneLoaded; } // since a scene was last loaded
    double RealTime() const;                                  // since the clock was made
    std::chrono::system_clock::time_point UtcNow() const;

private:
    std::chrono::steady_clock::time_point _started = std::chrono::steady_clock::now();
    Run _run;
    double _steppedTime = 0;
    double _frameStarted = 0;
    double _frameTime = 0;
    double _unscaledFrameTime = 0;
    double _time = 0;
    double _unscaledTime = 0;
    double _sceneLoaded = 0;
};
