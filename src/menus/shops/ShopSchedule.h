#pragma once
#include "data/DesignRecords.h"
#include "party/account/GameTimeProvider.h"

namespace Data
{
struct ShopConfigData;
}

// Shops open and close in cycles that are counted from one moment, so that all players see the same.
struct ShopScheduleDetails {
    using Time = GameTimeProvider::Time;

    std::int64_t PeriodIndex = 0; // of the cycle
    bool IsAvailablePeriod = false;
    Time NextAvailableTimeUTC, NextUnavailableTimeUTC;

    bool IsNextPeriodAvailable() const { return NextAvailableTimeUTC == NextUnavailableTimeUTC; } // it never closes
    Time NextExpiryUTC() const { return IsAvailablePeriod ? NextUnavailableTimeUTC : NextAvailableTimeUTC; }
    bool operator==(const ShopScheduleDetails&) const = default;

    static ShopScheduleDetails At(Time now, const Data::ShopConfigData& shop);
};
