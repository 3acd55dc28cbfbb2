#include "party/account/MultiplayerAvailabilityProvider.h"

#include "engine/container/Container.h"
#include "party/account/GameTimeProvider.h"
#include "party/account/GamingServicesInitializer.h"

void MultiplayerAvailabilityProvider::Inject(Container& services)
{
    _time = &services.Get<GameTimeProvider>();
    _initializer = &services.Get<GamingServicesInitializer>();
    RefreshAvailability().Forget();
}

Task<MultiplayerAvailabilityResult> MultiplayerAvailabilityProvider::RefreshAvailability()
{
    const MultiplayerAvailabilityResult result = Ask();
    _availabilitySubject.Publish(result);
    return CompletedTask(result);
}

MultiplayerAvailabilityResult MultiplayerAvailabilityProvider::Ask() const
{
    return {*_time->CurrentServerTimeUTC(), std::chrono::system_clock::time_point::max(),
            _initializer->IsSignedIn().Value() ? MultiplayerAvailabilityStatus::AvailableIndefinite
                                               : MultiplayerAvailabilityStatus::UnavailableIndefinite};
}
