#pragma once
#include "arena/commands/IArenaSimClient.h"
#include "engine/container/Injectable.h"
#include "reactive/Disposable.h"

#include <vector>

// A battle on this device alone: ten frames a second, and at most one in each frame of the picture, so that a slow
// device plays in slow motion. Orders act in the next frame.
class ArenaOfflineSimClient final : public Injectable, public IArenaSimClient
{
public:
    void Inject(Container& services) override;

    const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const override { return _currentSimFrame; }
    Fixed FrameStepSeconds() const override { return Fixed::Ratio(1, 10); }
    int OrdersGiven() const override { return static_cast<int>(_framesOfOrders.size()); }
    std::optional<std::int64_t> FrameOfOrder(int order) const override
    {
        return _framesOfOrders.at(static_cast<std::size_t>(order) - 1);
    }
    void Begin(PlayFrame playFrame) override { _playFrame = std::move(playFrame); }
    void UpdateSim(float realSeconds) override;

private:
    PlayFrame _playFrame;
    ReactiveProperty<std::int64_t> _currentSimFrame;
    std::vector<std::int64_t> _framesOfOrders;
    float _elapsedTime = 0; // towards the next frame
    DisposableGroup _ties;
};
