#pragma once
#include "engine/animation/Animated.h"
#include "engine/animation/ClipPose.h"

class Clock;

// Plays one clip on the objects below its own. Derived classes play something else that has a length.
class Timeline : public Animated
{
public:
    enum class AtEnd { Hold, Loop, Stop };            // holding, the time stays at the duration
    enum class TimeSource { Game, Unscaled, Manual }; // unscaled goes on while the game pauses

    explicit Timeline(AnimationClipPtr clip = nullptr, AtEnd end = AtEnd::Hold) : Clip(std::move(clip)), End(end) {}

    AnimationClipPtr Clip;
    AtEnd End;
    TimeSource Source = TimeSource::Game;
    bool PlaysOnAwake = true;
    float Speed = 1;
    float Time = 0;
    virtual float Duration() const { return Clip ? Clip->Seconds : 0; }

    void Play() { _isPlaying = true; } // on from the present time
    void Stop();                       // and back to the start
    bool IsPlaying() const { return _isPlaying; }
    bool IsFinished() const { return !_isPlaying || Time >= Duration(); }
    virtual void Evaluate(); // shows the present time at once

    void Inject(Container& services) override;
    void OnEnable() override;
    void OnDisable() override { _isPlaying = false; }
    void Advance(float seconds) override;

private:
    const Clock* _clock = nullptr;
    ClipPose _pose;
    bool _isPlaying = false;
};
