#pragma once
#include "arena/commands/IArenaSimClient.h"
#include "engine/container/Injectable.h"
#include "reactive/Disposable.h"

// A battle on this device alone: ten frames a second, and at most one in each frame of the picture, so that a slow
// device plays in slow motion. Orders act in the next frame.
class ArenaOfflineSimClient final : public Injectable, public IArenaSimClient
{
public:
    void Inject(Container& services) override;

    const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const override { return _currentSimFrame; }
    Fixed FrameStepSeconds() const override { return Fixed::Ratio(1, 10); }
    int OrderDelay() const override { return 1; }
    void Begin(PlayFrame playFrame) override { _playFrame = std::move(playFrame); }
    void UpdateSim(float realSeconds) override;

private:
    PlayFrame _playFrame;
    ReactiveProperty<std::int64_t> _currentSimFrame;
    float _elapsedTime = 0; // towards the next frame
    DisposableGroup _ties;
};
