#pragma once
#include "base/Fixed.h"
#include "reactive/ReactiveProperty.h"

#include <cstdint>
#include <functional>

// What makes a battle go on: it has the frames played when they are due, and gives the player's orders theirs. Alone
// and in a match the rest of the game sees no difference.
class IArenaSimClient
{
public:
    virtual ~IArenaSimClient() = default;
    virtual const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const = 0; // to be played, or just played
    virtual Fixed FrameStepSeconds() const = 0;
    virtual int OrderDelay() const = 0; // frames until an order acts

    // Plays the next frame and shows it, or says that it has to wait. Of frames that this device has missed it shows
    // only what stays.
    using PlayFrame = std::function<bool(bool isCatchingUp)>;
    virtual void Begin(PlayFrame playFrame) = 0;
    virtual bool IsJoining() const { return false; } // until this device is where the others are, nobody looks at it
    virtual void UpdateSim(float realSeconds) = 0;   // while the battle is not paused
};
