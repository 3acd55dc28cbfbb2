#include "hud/reminders/AttackWatch.h"

#include "encounters/ArenaConfig.h"
#include "hud/reminders/Situation.h"
#include "schema/design_generated.h"
#include "sim/events/DialogueEvents.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace
{
constexpr float SecondsOfWarning = 25; // from the call until what it announced can be seen
constexpr float SecondsToMeetIt = 75;  // from the call
constexpr float SecondsToStrikeBack = 30;
constexpr float MinutesToAttack = 0.5f; // from its call
constexpr int ManySlugs = 4;

bool Says(const Data::AIScriptableTask& task, std::string_view words)
{
    return task.Task() == Data::AITask::DisplayDialogue && Data::Len(task.TaskParameters()) > 0 &&
           task.TaskParameters()->Get(0)->string_view() == words;
}
bool SendsMany(const Data::AIScriptableTask& task)
{
    return (task.Task() == Data::AITask::SpawnNormalUnitGroup || task.Task() == Data::AITask::SpawnPatrolUnitGroup) &&
           Data::Len(task.TaskParameters()) >= ManySlugs;
}
float MinutesBetween(const Data::AIScriptableTask& call, const Data::AIScriptableTask& attack)
{
    const float minutes = attack.MinutesUntilStart() - call.MinutesUntilStart(),
                repeats = attack.MinutesBetweenRepeats();
    return minutes >= 0 || !attack.IsRepeatable() ? minutes : repeats - std::fmod(-minutes, repeats);
}
// Whether whoever has this script sends many slugs right after these words; else it only chats.
bool AnnouncesAttack(const QvSim::EncounterSetup::AISetup& script, std::string_view words)
{
    return std::ranges::any_of(script.ScriptableTasks, [&](const auto& call) {
        return Says(*call, words) && std::ranges::any_of(script.ScriptableTasks, [&](const auto& attack) {
                   const float minutes = MinutesBetween(*call, *attack);
                   return SendsMany(*attack) && minutes >= 0 && minutes <= MinutesToAttack;
               });
    });
}
} // namespace

void AttackWatch::Hear(const QvSim::DialogueEvent& call, const ArenaConfig& battle)
{
    for (const ArenaPlayerConfig& player : battle.InitialPlayerConfigs)
        if (const auto& script = player.ArenaPlayerBehaviourConfig.AISetup;
            script && AnnouncesAttack(*script, call.Text)) {
            _secondsOfWarning = SecondsOfWarning;
            _secondsToMeetIt = SecondsToMeetIt;
        }
}

void AttackWatch::Tell(Situation& now, float seconds)
{
    _secondsOfWarning -= seconds;
    _secondsToMeetIt -= seconds;
    _secondsToStrikeBack -= seconds;
    now.IsWarned = _secondsOfWarning > 0;
    if (!now.IsBigAttackOnItsWay())
        now.HasBeatenAttack = _secondsToStrikeBack > 0;
    else if (_secondsToMeetIt > 0) // after lesser ones there is more to win by taking what is free
        _secondsToStrikeBack = SecondsToStrikeBack;
}
