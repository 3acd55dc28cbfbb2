#pragma once
#include "engine/container/Injectable.h"
#include "reactive/Subject.h"

#include <chrono>
#include <cstdint>

class GamingServicesInitializer;
class GameTimeProvider;

enum class MultiplayerAvailabilityStatus : std::int32_t {
    UnavailableIndefinite,
    UnavailableUntil,
    AvailableUntil,
    AvailableIndefinite,
};

struct MultiplayerAvailabilityResult {
    std::chrono::system_clock::time_point CurrentTimeUTC;
    std::optional<std::chrono::system_clock::time_point> NextAvailabilityChangeUTC;
    MultiplayerAvailabilityStatus Status = MultiplayerAvailabilityStatus::UnavailableIndefinite;

    bool IsAvailable() const
    {
        return Status == MultiplayerAvailabilityStatus::AvailableUntil ||
               Status == MultiplayerAvailabilityStatus::AvailableIndefinite;
    }
};

// Tells whether players can play with others now: as soon as they are signed in.
class MultiplayerAvailabilityProvider : public Injectable
{
public:
    void Inject(Container& services) override;

    Observable<MultiplayerAvailabilityResult> Availability() const { return _availabilitySubject; } // from now on
    Task<MultiplayerAvailabilityResult> RefreshAvailability();

protected:
    virtual MultiplayerAvailabilityResult Ask() const; // services with opening hours would be asked here

private:
    GameTimeProvider* _time = nullptr;
    GamingServicesInitializer* _initializer = nullptr;
    Subject<MultiplayerAvailabilityResult> _availabilitySubject;
};
