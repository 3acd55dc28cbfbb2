#pragma once
#include "engine/scene/Component.h"
#include "party/account/MultiplayerAvailabilityProvider.h"
#include "reactive/ReactiveProperty.h"

class Clock;
class GameTimeProvider;
class GamingServicesInitializer;

// Whether players can play with others now, and for how long that stays so.
class ObservableMultiplayerStatus final : public Component
{
public:
    const NoDefaultReactiveProperty<MultiplayerAvailabilityStatus>& CurrentStatus() const { return _status; }
    const ReadOnlyReactiveProperty<std::chrono::seconds>& TimeUntilAvailabilityChange() const { return _timeUntil; }
    const ReadOnlyReactiveProperty<bool>& IsAvailable() const { return _isAvailable; }

    void Inject(Container& services) override;
    void Update() override;

private:
    void Take(const MultiplayerAvailabilityResult& result);
    bool UpdateCountdown(); // true: the time has come, and there is news to be asked for

    GamingServicesInitializer* _initializer = nullptr;
    GameTimeProvider* _gameTime = nullptr;
    MultiplayerAvailabilityProvider* _availability = nullptr;
    const Clock* _clock = nullptr;
    NoDefaultReactiveProperty<MultiplayerAvailabilityStatus> _status;
    ReactiveProperty<std::chrono::seconds> _timeUntil;
    ReactiveProperty<bool> _isAvailable{false};
    std::optional<MultiplayerAvailabilityResult> _lastResult;
    float _timerUpdate = 1;
};
