#pragma once
#include "party/account/MultiplayerAvailabilityProvider.h"

// One reading of whether players can play with others, which also tells how long that stays so.
struct HighFrequencyMultiplayerAvailabilityResult : MultiplayerAvailabilityResult {
    std::optional<std::chrono::system_clock::duration> TimeUntilAvailabilityChange() const
    {
        return NextAvailabilityChangeUTC ? std::optional(*NextAvailabilityChangeUTC - CurrentTimeUTC) : std::nullopt;
    }
};
