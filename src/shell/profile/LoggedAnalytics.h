#pragma once
#include "encounters/IEncounterAnalytics.h"

// Writes reports into the log; they leave this device only once there is a service that takes them.
class LoggedAnalytics final : public IEncounterAnalytics
{
public:
    void ReportLevelState(EncounterState state, const Data::LevelSetupData& level) override;
    void ReportQuickPlayOutcome(EncounterState state) override;
};
