/*
 * Sends an event for the first win of each level and for each player level it is told of. The
 * finished levels are copied from the profile once and then grow here, so this object must exist
 * before the profile records a win that is still to be reported.
 */
#include "shell/analytics/AppsFlyerAnalyticsManager.h"

#include <strings.h>

static constexpr const char* LastOfTutorialLevel = "level_chapter1_stage9";

AppsFlyerAnalyticsManager::AppsFlyerAnalyticsManager(IAnalyticsSink& sink, ILocalProfile& profile)
    : _sink(sink), _completedLevels(profile.CompletedNodeIds().begin(), profile.CompletedNodeIds().end())
{
}

void AppsFlyerAnalyticsManager::SendLevelCompletedEvent(const std::string& levelId)
{
    // The insertion fails for a level known from the profile or from an earlier call, and nothing
    // is sent.
    if (!_completedLevels.insert(levelId).second)
        return;
    // The last tutorial level sends two events: this one, and then the one named after its id.
    if (strcasecmp(levelId.c_str(), LastOfTutorialLevel) == 0)
        _sink.Send("af_tutorial_completion", {{"af_success", ""}, {"af_tutorial_level_id", levelId}});
    _sink.Send(levelId, {{"af_success", ""}});
}

void AppsFlyerAnalyticsManager::SendPlayerLevelEvent(int playerLevel)
{
    const std::string level = std::to_string(playerLevel);
    _sink.Send("player_level_up_" + level, {{"player_level", level}});
}
