#pragma once
#include "arena/commands/IArenaSimClient.h"

// Ten frames a second, and at most one in each frame of the picture: a slow device plays in slow motion.
class ArenaOfflineSimClient final : public IArenaSimClient
{
public:
    const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const override { return _currentSimFrame; }
    Fixed FrameStepSeconds() const override { return Fixed::Ratio(1, 10); }
    bool UpdateSim(float realSeconds) override;

private:
    ReactiveProperty<std::int64_t> _currentSimFrame;
    float _elapsedTime = 0; // towards the next frame
};
