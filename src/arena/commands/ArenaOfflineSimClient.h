#pragma once
#include "arena/commands/IArenaSimClient.h"

// Ten frames a second, and at most one in each frame of the picture: a slow device plays in slow motion.
class ArenaOfflineSimClient final : public IArenaSimClient
{
public:
    ArenaOfflineSimClient();

    const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const override { return _currentSimFrame; }
    std::int32_t SessionSeed() const override { return _sessionSeed; }
    Fixed FrameStepSeconds() const override { return Fixed::Ratio(1, 10); }
    bool UpdateSim(float realSeconds) override;

private:
    ReactiveProperty<std::int64_t> _currentSimFrame;
    std::int32_t _sessionSeed;
    float _elapsedTime = 0; // towards the next frame
};
