#pragma once
#include "base/Fixed.h"
#include "reactive/ReactiveProperty.h"

#include <cstdint>
#include <functional>
#include <optional>

// What makes a battle go on: it has the frames played when they are due, and gives the player's orders theirs. Alone
// and in a match the rest of the game sees no difference.
class IArenaSimClient
{
public:
    virtual ~IArenaSimClient() = default;
    virtual const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const = 0; // to be played, or just played
    virtual Fixed FrameStepSeconds() const = 0;

    // Orders of this device are counted from 1. With others an order acts as soon as the host allows: until his answer
    // has come it has no frame. If he refuses it, that is 0.
    virtual int OrdersGiven() const = 0;
    virtual std::optional<std::int64_t> FrameOfOrder(int order) const = 0;

    // Plays the next frame and shows it, or says that it has to wait. Of frames that this device has missed it shows
    // only what stays.
    using PlayFrame = std::function<bool(bool isCatchingUp)>;
    virtual void Begin(PlayFrame playFrame) = 0;
    virtual bool IsJoining() const { return false; } // until this device is where the others are, nobody looks at it
    virtual void UpdateSim(float realSeconds) = 0;   // while the battle is not paused
};
