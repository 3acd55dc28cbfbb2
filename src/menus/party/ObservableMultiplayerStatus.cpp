#include "menus/party/ObservableMultiplayerStatus.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "party/account/GameTimeProvider.h"
#include "party/account/GamingServicesInitializer.h"

void ObservableMultiplayerStatus::Inject(Container& services)
{
    _initializer = &services.Get<GamingServicesInitializer>();
    _gameTime = &services.Get<GameTimeProvider>();
    _availability = &services.Get<MultiplayerAvailabilityProvider>();
    _clock = &services.Get<Clock>();
    auto& provider = services.Get<MultiplayerAvailabilityProvider>();
    provider.Availability()
        .Subscribe([this](const MultiplayerAvailabilityResult& result) { Take(result); })
        .AddTo(*this);
    provider.RefreshAvailability().Forget();
}

void ObservableMultiplayerStatus::Take(const MultiplayerAvailabilityResult& result)
{
    _lastResult = result;
    _status.Set(result.Status);
    _isAvailable.Set(result.IsAvailable() && _initializer->IsSignedIn().Value());
    UpdateCountdown();
}

bool ObservableMultiplayerStatus::UpdateCountdown()
{
    using enum MultiplayerAvailabilityStatus;
    if (!_lastResult || (_lastResult->Status != UnavailableUntil && _lastResult->Status != AvailableUntil))
        return false;
    const auto now = _gameTime->CurrentServerTimeUTC();
    const auto change = _lastResult->NextAvailabilityChangeUTC;
    if (!now || !change)
        return false;
    const bool isOver = *now >= *change;
    _timeUntil.Set(isOver ? std::chrono::seconds() : std::chrono::ceil<std::chrono::seconds>(*change - *now));
    return isOver;
}

void ObservableMultiplayerStatus::Update() // once a second
{
    _timerUpdate -= _clock->UnscaledFrameTime();
    if (_timerUpdate > 0)
        return;
    _timerUpdate = _timerUpdate < -1 ? 1 : _timerUpdate + 1;
    if (UpdateCountdown())
        _availability->RefreshAvailability().Forget();
}
