#pragma once
#include "profile/LocalProfile.h"
#include "shell/analytics/IAnalyticsSink.h"

#include <set>

// Reports the few steps by which one sees whether an advertisement has brought somebody who stays.
class AppsFlyerAnalyticsManager
{
public:
    AppsFlyerAnalyticsManager(IAnalyticsSink& sink, ILocalProfile& profile);

    void SendLevelCompletedEvent(const std::string& levelId); // once for each level
    void SendPlayerLevelEvent(int playerLevel);

private:
    IAnalyticsSink& _sink;
    std::set<std::string> _completedLevels;
};
