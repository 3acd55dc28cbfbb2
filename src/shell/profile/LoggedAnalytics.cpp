#include "shell/profile/LoggedAnalytics.h"

#include "base/Log.h"
#include "base/Text.h"
#include "data/Record.h"
#include "schema/design_generated.h"

void LoggedAnalytics::ReportLevelState(EncounterState state, const Data::LevelSetupData& level)
{
    static constexpr const char* EventNames[] = {"level_start", "level_complete", "level_fail"};
    Log::Information(Format("{0} {1}", EventNames[static_cast<int>(state)], Data::Text(level.LevelId())));
}

void LoggedAnalytics::ReportQuickPlayOutcome(EncounterState)
{
    Log::Warning("We don't have quick play mode currently");
}
